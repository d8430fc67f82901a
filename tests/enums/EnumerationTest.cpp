/*
 * Checks the lookup of names by enum value, for values that have a row and for values that have
 * none.
 */
#include <gtest/gtest.h>

#include "enums/Errors.h"
#include "enums/Feature.h"
#include "enums/GoodType.h"
#include "enums/ShopItem.h"

namespace quellan::test {
namespace {

TEST(Enumeration, NamesFirstLastAndScatteredRows) {
    EXPECT_EQ(enumName(Errors{0}), "DEFAULT");
    EXPECT_EQ(enumName(Errors{404}), "SERVICE_NOT_FOUND");
    EXPECT_EQ(enumName(ShopItem{10008}), "PLUGIN_PACKAGE_II");
    EXPECT_EQ(enumName(Feature{0}), "REVENUE_STATISTICS_48H");
    EXPECT_EQ(enumRows<GoodType>().size(), 54u);
}

TEST(Enumeration, AValueWithoutARowHasNoName) {
    // 11 lies in a gap between rows that exist, while 0 and 55 lie outside the 54 goods.
    EXPECT_EQ(enumName(Errors{11}), "");
    EXPECT_EQ(enumName(GoodType{0}), "");
    EXPECT_EQ(enumName(GoodType{55}), "");
}

} // namespace
} // namespace quellan::test
