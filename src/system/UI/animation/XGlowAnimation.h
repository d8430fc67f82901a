/*
 * A sine of the elapsed time, with speed and size set at construction, drives the alpha.
 */
#pragma once

#include "system/UI/animation/XAnimation.h"

namespace quellan {

/// Sways an element's alpha.
class XGlowAnimation : public XAnimation {
public:
    // At 0.003 radians per millisecond one full sway takes about 2.1 seconds.
    explicit XGlowAnimation(double radiansPerMs = 0.003, double alphaSize = 0.3)
        : XAnimation(Timing::Staggered), mSpeed(radiansPerMs), mAlphaSize(alphaSize) {}

protected:
    void compute() override;

private:
    double mSpeed;
    double mAlphaSize;
};

} // namespace quellan
