#pragma once

#include <array>
#include <cstdint>

namespace quellan {

/// A seeded generator (Knuth's subtractive method) that gives the same numbers on every device. Default avatars are
/// drawn from it, so its sequences must never change.
class Random {
public:
    static constexpr std::int32_t NO_SEED = -1;

    explicit Random(std::int32_t seed = NO_SEED);

    /// A raw value from 0 to 2147483646.
    std::int32_t randomInt();
    /// From 0 up to, not including, 1.
    double randomNumber();
    /// From 0 up to, not including, `max`.
    std::int32_t nextMax(std::int32_t max);
    /// From `min` up to, not including, `max`.
    std::int32_t nextMinMax(std::int32_t min, std::int32_t max);

    std::int32_t seed() const { return mSeed; }

private:
    static constexpr int TABLE_SIZE = 55;

    double largeSample();

    std::array<std::int32_t, TABLE_SIZE + 1> mSeedArray{}; // Counted from 1.
    int mNext = 0;
    int mNextP = 21;
    std::int32_t mSeed;
};

} // namespace quellan
