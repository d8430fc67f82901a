#pragma once

// The kinds of item in the catalogue.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(ItemType,
    RESOURCE = 1,
    TRANSPORTER = 2,
    PLAYER = 3,
    CONSUMABLE = 4,
)

} // namespace quellan
