#pragma once

// The physical group of a good. ALL marks a transporter type that carries more than one group.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(GoodGroupType,
    SOLID = 1,
    LIQUID = 2,
    GAS = 3,
    ALL = 4,
)

} // namespace quellan
