#pragma once

// How rare an item is, from the most common to the rarest.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(ItemRarity,
    JUNK = 0,
    NORMAL = 1,
    HIGHTECH = 2,
    PROTOTYPE = 3,
    ARTEFAKT = 4,
)

} // namespace quellan
