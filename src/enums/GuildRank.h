#pragma once

// A member's rank in a guild. The smaller number is the higher rank.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(GuildRank,
    CHAIR = 1,
    DEPUTY = 2,
    MEMBER = 3,
)

} // namespace quellan
