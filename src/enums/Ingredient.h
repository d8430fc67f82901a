#pragma once

// The kinds of ingredient in a recipe of the item factory.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(Ingredient,
    RESEARCH = 1,
    MONEY = 2,
    MTX = 3,
    FREE_TICKET = 4,
    ITEM = 5,
    TERRAPOINTS = 6,
)

} // namespace quellan
