/*
 * Drops alpha by the square root of progress, so a quarter through it is 0.5 while scale is 0.75.
 */
#include "system/UI/animation/XFadeOutAnimation.h"

#include <algorithm>
#include <cmath>

namespace quellan {

void XFadeOutAnimation::compute() {
    const double done = std::clamp(getProgress(), 0.0, 1.0);
    mAlpha = 1 - std::sqrt(done);
    if (mScaleOut) {
        mTransformMatrix = M3D::createScaleMatrix(1 - done, 1 - done, 1 - done);
    }
}

} // namespace quellan
