#pragma once

// The subkinds of a news message to all players.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(MessageTypeGlobal,
    ERA_CHANGE = 1,
    GIFT = 2,
)

} // namespace quellan
