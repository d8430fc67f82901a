#pragma once

// The kinds of prize that a lottery play can win.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(LotteryPrizeType,
    MONEY = 1,
    MTX = 2,
    RESEARCH = 3,
    POINTS = 4,
    LOTTERY_TICKETS = 5,
    TRANSPORTER_ITEM = 6,
    PLAYER_ITEM = 7,
    CONSUMABLE_ITEM = 8,
    BONUS_TRANSPORTER = 9,
)

} // namespace quellan
