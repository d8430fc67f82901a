#pragma once

// The subkinds of a news message to the player.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(MessageTypePlayer,
    MAIL = 1,
    COLONY_POINTS = 2,
    GUILD_INVITATION = 3,
    COLONY_LEVELUP = 4,
    FACTORY_LEVELUP = 5,
    FRIEND_REWARD = 6,
    FRIEND_REQUEST = 7,
    FRIEND_CONFIRM = 8,
    GIFT = 9,
    FRIEND_UNFRIEND = 10,
)

} // namespace quellan
