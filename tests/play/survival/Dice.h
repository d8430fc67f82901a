#pragma once

#include <cstddef>
#include <iterator>
#include <vector>

#include "system/math/Random.h"

namespace quellan::test {

/// Chance that a seed repeats on every machine.
class Dice {
public:
    explicit Dice(int seed) : mRandom(seed) {}

    int below(std::size_t limit) { return mRandom.nextMax(static_cast<int>(limit)); }
    double between(double low, double high) { return low + (high - low) * mRandom.randomNumber(); }
    bool chance(double share) { return mRandom.randomNumber() < share; }

    template <class Range>
    const auto& oneOf(const Range& range) {
        return *std::next(std::begin(range), below(std::size(range)));
    }

    /// One of the entries, which must not be none, by their member `weight`.
    template <class Range>
    auto weighted(Range& entries) {
        double left = 0;
        for (const auto& entry : entries) {
            left += entry.weight;
        }
        left *= mRandom.randomNumber();
        auto chosen = std::begin(entries);
        while ((left -= chosen->weight) > 0 && std::next(chosen) != std::end(entries)) {
            ++chosen;
        }
        return chosen;
    }

private:
    Random mRandom;
};

} // namespace quellan::test
