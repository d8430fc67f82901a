#pragma once

// The player's attributes, as the server computes them and as player items modify them.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(AttributeType,
    TRANSPORTER_LIMIT = 1,
    RESEARCH_LIMIT = 2,
    RESEARCH_PER_DAY = 3,
    MONEY_LIMIT = 4,
    FACTORY_LIMIT = 5,
    REDUCED_BUILDTIME = 6,
)

} // namespace quellan
