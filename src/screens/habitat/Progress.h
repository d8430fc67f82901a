#pragma once

#include "system/utils/Utils.h"

namespace quellan {

/// How much of a duration has passed, from 0 to 1. One of no length has passed whole.
inline double elapsedShare(double remaining, double duration) {
    return duration > 0 ? Utils::fClamp(1 - remaining / duration, 0, 1) : 1;
}

} // namespace quellan
