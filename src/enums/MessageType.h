#pragma once

// The main kind of a news message.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(MessageType,
    PLAYER = 1,
    GUILD = 2,
    LOCATION = 3,
    ANNOUNCEMENT = 4,
    GLOBAL = 5,
    FACTORY = 6,
)

} // namespace quellan
