#pragma once

// The resources of the player record. MTX is the premium currency.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(PlayerResourceType,
    MONEY = 1,
    MTX = 2,
    RESEARCH = 3,
    POINTS = 4,
    LOTTERY_TICKETS = 5,
)

} // namespace quellan
