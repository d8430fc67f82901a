/*
 * Scales by the fraction left of the current run: after 1.25 runs, 0.75 of the start scale.
 */
#include "system/UI/animation/XZoomAnimation.h"

#include <cmath>

namespace quellan {

void XZoomAnimation::compute() {
    const double runs = getTimeSinceStart() * mSpeed / 1000;
    const double scale = mScaleSize * (1 - (runs - std::floor(runs)));
    mTransformMatrix = M3D::createScaleMatrix(scale, scale, 1);
}

} // namespace quellan
