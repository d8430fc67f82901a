/*
 * Derives the angle from the total elapsed time, so uneven frames add no drift.
 */
#include "system/UI/animation/XRotationAnimation.h"

namespace quellan {

void XRotationAnimation::compute() {
    mTransformMatrix = M3D::createRotationMatrix(V3D::Z_AXIS, getTimeSinceStart() * mSpeed);
}

} // namespace quellan
