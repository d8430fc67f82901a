/*
 * Pins down the edge cases of the small helpers in Utils and of the lookups with defaults in
 * Globals.
 */
#include <gtest/gtest.h>

#include "system/utils/Globals.h"
#include "system/utils/Utils.h"

namespace quellan::test {
namespace {

TEST(Utils, NumbersAndTexts) {
    // Takes the sign of the divisor, where std::fmod would give -0.25.
    EXPECT_EQ(Utils::fmod(-0.25, 1), 0.75);
    // Coefficients start at the constant: 1 + 2*2 + 3*4 + 4*8 = 49.
    EXPECT_EQ(Utils::polynom(2, Value::array({1, 2, 3, 4})), 49);
    EXPECT_EQ(Utils::polynom(2, Value()), 0);
    EXPECT_EQ(Utils::ndigits(7, 2) + Utils::ndigits(12345, 3), "0712345");
    EXPECT_EQ(Utils::getExtension("name"), "name");
    EXPECT_EQ(Utils::toW3CDTF(1425539049000), "2015-03-05T07:04:09-00:00");
    // Touching edges keep their place with no width; a gap gives the empty Rectangle.
    EXPECT_EQ(intersect({0, 0, 2, 2}, {2, 1, 5, 5}), (Rectangle{2, 1, 0, 1}));
    EXPECT_EQ(intersect({0, 0, 2, 2}, {3, 1, 5, 5}), Rectangle());
}

TEST(Utils, MailAddresses) {
    for (const char* good : {"a@bc.de", "A.b-c_@x1.y.ORG", "me@x.de", "ann.o'neil+games@mail.com"}) {
        EXPECT_TRUE(Utils::validMail(good)) << good;
    }
    // The last part needs two letters or more, so "d" and "d1" both fail.
    for (const char* bad : {"", "@bc.de", "a@.de", "a@bc.d", "a@bc.d1", "a@-c.de", "a b@bc.de", "a@b@cd.ef"}) {
        EXPECT_FALSE(Utils::validMail(bad)) << bad;
    }
}

TEST(Globals, NullIsAValueAndOnlyTrueIsTrue) {
    Globals& globals = Globals::instance();
    globals.setValue("none", nullptr);
    globals.setValue("text", "true");
    EXPECT_TRUE(globals.getValue("none", 5).isNull());
    // The default stands in only for an absent name, not for a value of another type.
    EXPECT_FALSE(globals.getBool("text", true));
    EXPECT_TRUE(globals.getBool("absent", true));
}

} // namespace
} // namespace quellan::test
