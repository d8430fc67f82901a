#pragma once

#include "system/UI/animation/XPulseAnimation.h"

namespace quellan {

/// The slow pulse of an element that asks for attention. It goes on until it is removed.
class XNotifyAnimation : public XPulseAnimation {
public:
    static constexpr int DURATION_MS = 1000;

    explicit XNotifyAnimation(double speed = 1, double scaleSize = 0.2)
        : XPulseAnimation(DURATION_MS, speed, scaleSize) {}
};

} // namespace quellan
