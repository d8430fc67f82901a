#include "system/math/Random.h"

#include <gtest/gtest.h>

#include <climits>
#include <cstdint>
#include <utility>
#include <vector>

namespace quellan::test {
namespace {

using Numbers = std::vector<std::int32_t>;

template <typename Draw>
Numbers draw(std::int32_t seed, int count, Draw next) {
    Random random(seed);
    Numbers numbers;
    for (int i = 0; i < count; ++i) {
        numbers.push_back(next(random));
    }
    return numbers;
}

TEST(Random, SequencesNeverChange) {
    const std::pair<std::int32_t, Numbers> cases[] = {
        {0, {1559595546, 1755192844, 1649316166, 1198642031, 442452829, 1200195957}},
        {Random::NO_SEED, {534011718, 237820880, 1002897798, 1657007234, 1412011072, 929393559}},
        {42, {1434747710, 302596119, 269548474, 1122627734, 361709742, 563913476}},
        {INT_MIN, {534011718, 237820880, 1002897804, 1657007234, 1412011072, 929393557}},
    };
    for (const auto& [seed, expected] : cases) {
        EXPECT_EQ(draw(seed, 6, [](Random& r) { return r.randomInt(); }), expected) << seed;
    }
}

TEST(Random, ScalesIntoRanges) {
    EXPECT_EQ(Random(0).randomNumber(), 0.7262432699679598);
    EXPECT_EQ(draw(0, 10, [](Random& r) { return r.nextMax(10); }), (Numbers{7, 8, 7, 5, 2, 5, 9, 4, 9, 2}));
    EXPECT_EQ(draw(0, 6, [](Random& r) { return r.nextMinMax(-5, 5); }), (Numbers{2, 3, 2, 0, -3, 0}));
    EXPECT_EQ(draw(0, 4, [](Random& r) { return r.nextMinMax(INT_MIN, INT_MAX); }),
              (Numbers{-1559595548, 1649316165, 442452828, -1945678310}));
}

} // namespace
} // namespace quellan::test
