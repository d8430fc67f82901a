#pragma once

#include "system/utils/Utils.h"

namespace quellan {

/// How far, from 0 to 1, an endless animation has got in its current round. Shaders take this rather than the time,
/// which after some hours has too many digits for their floats.
inline double cyclePhase(double roundsPerSecond) {
    return Utils::fmod(Utils::timer() * roundsPerSecond / 1000, 1);
}

} // namespace quellan
