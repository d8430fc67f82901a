#pragma once

// The buildings of the habitat.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(BuildingType,
    STORAGE = 1,
    RESEARCH = 2,
    BANK = 3,
    POWERHOUSE = 4,
    COM = 5,
    CONSTRUCTIONYARD = 6,
    ITEMFACTORY = 7,
    REFINERY = 8,
    SOLARSYSTEM = 9,
    APARTMENTS = 10,
    GOOD_SOLID = 11,
    GOOD_LIQUID = 12,
    GOOD_GAS = 13,
)

} // namespace quellan
