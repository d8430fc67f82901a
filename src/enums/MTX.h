#pragma once

// The ways to spend premium currency, as the confirmation pop-up names them.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(MTX,
    INSTANT_BUILD = 1,
    INSTANT_COLLECT = 2,
    HALF_BUILD_TIME = 3,
    INGAME_SHOP_STARTER_PACK_SMALL = 4,
    INGAME_SHOP_STARTER_PACK = 5,
    INGAME_SHOP_PLUS_ACCOUNT = 6,
    LOTTERY = 7,
    INGAME_SHOP_PLUGIN_PACKAGE = 8,
    INGAME_SHOP_PLUS_ACCOUNT_SMALL = 9,
    INGAME_SHOP_PLUGIN_PACKAGE_II = 10,
    INGAME_SHOP_PLUGIN_PACKAGE_III = 11,
)

} // namespace quellan
