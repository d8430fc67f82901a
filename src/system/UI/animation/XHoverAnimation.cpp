/*
 * Builds the matrix from three sines of one scaled time, so the speed affects swell, bob and sway
 * alike.
 */
#include "system/UI/animation/XHoverAnimation.h"

#include <cmath>

namespace quellan {
namespace {

// Radians per millisecond.
constexpr double SWELL_RATE = 0.005;
constexpr double BOB_RATE = 0.002;
constexpr double SWAY_RATE = 0.0005;

} // namespace

void XHoverAnimation::compute() {
    const double time = getTimeSinceStart() * mSpeed;
    const double scale = 1 + mScaleSize * std::sin(SWELL_RATE * time);
    // Assigning the whole matrix drops the rotation of the last call, which would otherwise add
    // up.
    mTransformMatrix = {.m11 = scale, .m22 = scale, .m42 = mLift * std::sin(BOB_RATE * time)};
    if (mAngle != 0) {
        mTransformMatrix.appendRotation(V3D::Z_AXIS, mAngle * std::sin(SWAY_RATE * time));
    }
}

} // namespace quellan
