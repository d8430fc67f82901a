#pragma once

#include "system/UI/animation/XAnimation.h"

namespace quellan {

/// Lets an element bob up and down while it gently swells and sways.
class XHoverAnimation : public XAnimation {
public:
    explicit XHoverAnimation(double speed = 1, double scaleSize = 0.01, double angle = 0, double lift = 20)
        : XAnimation(Timing::Staggered), mSpeed(speed), mScaleSize(scaleSize), mAngle(angle), mLift(lift) {}

protected:
    void compute() override;

private:
    double mSpeed;
    double mScaleSize;
    double mAngle;
    double mLift;
};

} // namespace quellan
