#pragma once

#include "system/UI/animation/XAnimation.h"

namespace quellan {

/// Swells and brightens an element, and back, within its duration. Left running, it goes on to shrink and darken.
class XPulseAnimation : public XAnimation {
public:
    XPulseAnimation(int durationMs, double speed, double scaleSize)
        : XAnimation(Timing::Once, durationMs), mSpeed(speed), mScaleSize(scaleSize) {}

protected:
    void compute() override;

private:
    double mSpeed;
    double mScaleSize;
};

} // namespace quellan
