#pragma once

#include "system/UI/animation/XHoverAnimation.h"

namespace quellan {

/// Lets an element swell and shrink on the spot: a hover without the lift.
class XWobbleAnimation : public XHoverAnimation {
public:
    explicit XWobbleAnimation(double speed = 1, double scaleSize = 0.05, double angle = 0)
        : XHoverAnimation(speed, scaleSize, angle, 0) {}
};

} // namespace quellan
