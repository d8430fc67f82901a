/*
 * Fades an element in over its duration and, if asked, grows it from half to full size.
 */
#include "system/UI/animation/XFadeInAnimation.h"

#include <algorithm>

namespace quellan {

void XFadeInAnimation::compute() {
    // Progress is negative before a delayed start and runs past 1 after the end.
    mAlpha = std::clamp(getProgress(), 0.0, 1.0);
    if (mScaleIn) {
        const double scale = 0.5 + 0.5 * mAlpha;
        mTransformMatrix = M3D::createScaleMatrix(scale, scale, scale);
    }
}

} // namespace quellan
