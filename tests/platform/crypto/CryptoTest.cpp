/*
 * Tests MD5 against fixed values, and the system's random numbers by their range and shape.
 */
#include "platform/crypto/Digest.h"
#include "platform/crypto/SystemRandom.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <set>
#include <string>

namespace quellan::platform {
namespace {

TEST(Digest, MatchesKnownMd5Values) {
    EXPECT_EQ(md5Hex(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(md5Hex("abc"), "900150983cd24fb0d6963f7d28e17f72");
}

TEST(SystemRandom, FractionsCoverTheUnitRange) {
    std::set<int> tenths;
    for (int i = 0; i < 1000; ++i) {
        tenths.insert(static_cast<int>(std::floor(randomFraction() * 10)));
    }
    // Missing one of the tenths in 1000 draws is practically impossible. A fraction of exactly 1
    // would add a 10 to the set and fail the test.
    EXPECT_EQ(tenths, (std::set{0, 1, 2, 3, 4, 5, 6, 7, 8, 9}));
}

TEST(SystemRandom, GuidsAreWellFormedAndDistinct) {
    std::string shape = makeGuid();
    EXPECT_NE(shape, makeGuid());
    // Hex digits become x while the dashes stay, so one comparison checks group lengths and
    // characters.
    std::ranges::replace_if(shape, isxdigit, 'x');
    EXPECT_EQ(shape, "xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx");
}

} // namespace
} // namespace quellan::platform
