#pragma once

#include <algorithm>

#include "system/clock/ClockManager.h"

namespace quellan {

/// The value after this frame's step towards the target, on which it lands exactly.
inline double approach(double value, double target, double unitsPerSecond) {
    const double step = unitsPerSecond * ClockManager::instance().delta();
    return std::clamp(target, value - step, value + step);
}

} // namespace quellan
