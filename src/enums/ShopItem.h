#pragma once

// The offers of the in-game shop.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(ShopItem,
    STARTER_PACKAGE_SMALL = 10000,
    STARTER_PACKAGE_BIG = 10001,
    PLUS_ACCOUNT_TEST = 10002,
    PLUS_ACCOUNT = 10003,
    ITEM_NORMAL_RANDOM = 10004,
    PLUS_ACCOUNT_TEASER = 10005,
    BONUS_TRANSPORTER = 10006,
    PLUGIN_PACKAGE = 10007,
    PLUGIN_PACKAGE_II = 10008,
    PLUGIN_PACKAGE_III = 10009,
)

} // namespace quellan
