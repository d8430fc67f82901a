/*
 * A sine of the progress drives scale and brightness together, so both peak at the same moment.
 */
#include "system/UI/animation/XPulseAnimation.h"

#include <cmath>
#include <numbers>

namespace quellan {
namespace {

constexpr double BRIGHTENING = 0.5;

} // namespace

void XPulseAnimation::compute() {
    // At speed 1 the wave peaks at progress 0.5, where brightness is 1.5.
    const double wave = std::sin(std::numbers::pi * getProgress() * mSpeed);
    const double scale = 1 + mScaleSize * wave;
    const double brightness = 1 + BRIGHTENING * wave;
    mTransformMatrix = M3D::createScaleMatrix(scale, scale, 1);
    mColorMatrix = M3D::createScaleMatrix(brightness, brightness, brightness);
}

} // namespace quellan
