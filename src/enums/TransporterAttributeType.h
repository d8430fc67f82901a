#pragma once

// The attributes of transporter types, of their research upgrades and of transporter items.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(TransporterAttributeType,
    SPEED = 1,
    CAPACITY = 2,
    RELIABILITY = 3,
    EFFICIENCY = 4,
)

} // namespace quellan
