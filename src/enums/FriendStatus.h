#pragma once

// The state of a friendship.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(FriendStatus,
    REQUESTED = 1,
    CONFIRMED = 2,
    BLOCKED = 3,
    REMOVED = 4,
)

} // namespace quellan
