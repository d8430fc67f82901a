#pragma once

// The subkinds of a news message of the player's guild.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(MessageTypeGuild,
    APPLIED = 1,
    APPLICATION_ACCEPTED = 2,
    INVITED = 3,
    INVITATION_ACCEPTED = 4,
    GUILD_LEVELUP = 5,
    LEFT_GUILD = 6,
    LOST_MAJORITY = 7,
    GOT_MAJORITY = 8,
    INACTIVE_CHAIR_REMOVED = 9,
    NEW_CHAIR = 10,
)

} // namespace quellan
