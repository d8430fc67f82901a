#pragma once

// The tab of the news feed under which a message is listed.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(NewsFeedType,
    INVALID = 0,
    PLAYER = 1,
    GUILD = 2,
    COLONY = 3,
    ANNOUNCEMENT = 4,
    GLOBAL = 5,
    FACTORY = 6,
)

} // namespace quellan
