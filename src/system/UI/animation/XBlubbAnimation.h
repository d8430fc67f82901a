#pragma once

#include "system/UI/animation/XPulseAnimation.h"

namespace quellan {

/// The short pulse of a pressed button.
class XBlubbAnimation : public XPulseAnimation {
public:
    static constexpr int DURATION_MS = 500;

    explicit XBlubbAnimation(double speed = 1, double scaleSize = 0.2)
        : XPulseAnimation(DURATION_MS, speed, scaleSize) {}
};

} // namespace quellan
