#include "system/math/Random.h"

#include <cstdlib>

namespace quellan {
namespace {

constexpr std::int32_t BIG = 2147483647;
constexpr std::int32_t SEED = 161803398;
/// Multiplying by this differs from dividing by `BIG` for some values, and the sequences depend on it.
constexpr double INVERSE_OF_BIG = 4.656612875245797e-10;

/// The difference wraps to 32 bits before its sign is tested.
std::int32_t subtractModulo(std::int64_t a, std::int64_t b) {
    const auto difference = static_cast<std::int32_t>(a - b);
    return difference < 0 ? difference + BIG : difference;
}

} // namespace

Random::Random(std::int32_t seed) : mSeed(seed == NO_SEED ? 0 : seed) {
    auto previous = static_cast<std::int32_t>(SEED - std::abs(std::int64_t{seed}));
    mSeedArray[TABLE_SIZE] = previous;
    std::int32_t next = 1;
    for (int i = 1; i < TABLE_SIZE; ++i) {
        const int slot = 21 * i % TABLE_SIZE;
        mSeedArray[slot] = next;
        next = subtractModulo(previous, next);
        previous = mSeedArray[slot];
    }
    for (int pass = 0; pass < 4; ++pass) {
        for (int i = 1; i <= TABLE_SIZE; ++i) {
            mSeedArray[i] = subtractModulo(mSeedArray[i], mSeedArray[1 + (i + 30) % TABLE_SIZE]);
        }
    }
}

std::int32_t Random::randomInt() {
    mNext = mNext % TABLE_SIZE + 1;
    mNextP = mNextP % TABLE_SIZE + 1;
    return mSeedArray[mNext] = subtractModulo(mSeedArray[mNext], mSeedArray[mNextP]);
}

double Random::randomNumber() {
    return randomInt() * INVERSE_OF_BIG;
}

std::int32_t Random::nextMax(std::int32_t max) {
    return nextMinMax(0, max);
}

std::int32_t Random::nextMinMax(std::int32_t min, std::int32_t max) {
    const double range = static_cast<double>(max) - min;
    const double sample = range <= BIG ? randomNumber() : largeSample();
    return static_cast<std::int32_t>(static_cast<std::int64_t>(sample * range) + min);
}

/// One raw value has too few bits for a range beyond 2^31, so a second one gives the sign.
double Random::largeSample() {
    const double magnitude = randomInt();
    const double value = randomInt() % 2 == 0 ? -magnitude : magnitude;
    return (value + (BIG - 1)) / (2.0 * BIG - 1);
}

} // namespace quellan
