#pragma once

// The optional features that a server can switch on.

#include "enums/Enumeration.h"

namespace quellan {

QUELLAN_ENUMERATION(Feature,
    REVENUE_STATISTICS_48H = 0,
)

} // namespace quellan
