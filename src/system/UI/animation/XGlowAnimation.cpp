/*
 * Swings alpha about 1, by default between 0.7 and 1.3.
 */
#include "system/UI/animation/XGlowAnimation.h"

#include <cmath>

namespace quellan {

void XGlowAnimation::compute() {
    mAlpha = 1 + mAlphaSize * std::sin(getTimeSinceStart() * mSpeed);
}

} // namespace quellan
