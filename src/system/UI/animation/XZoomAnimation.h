#pragma once

#include "system/UI/animation/XAnimation.h"

namespace quellan {

/// Shrinks an element to nothing, again and again.
class XZoomAnimation : public XAnimation {
public:
    explicit XZoomAnimation(double runsPerSecond = 1, double startScale = 0.01)
        : XAnimation(Timing::Staggered), mSpeed(runsPerSecond), mScaleSize(startScale) {}

protected:
    void compute() override;

private:
    double mSpeed;
    double mScaleSize;
};

} // namespace quellan
