#pragma once

#include <algorithm>

#include "system/UI/animation/XPulseAnimation.h"

namespace quellan {

/// The short pulse of a pressed button.
class XBlubbAnimation : public XPulseAnimation {
public:
    static constexpr int DURATION_MS = 500;

    /// How far an edge moves at most, so that a wide button stays within its panel.
    static constexpr double REACH = 8;

    /// For an element that is so long at its longer side.
    explicit XBlubbAnimation(double length)
        : XPulseAnimation(DURATION_MS, 1, std::min(0.2, 2 * REACH / std::max(length, 1.0))) {}
};

} // namespace quellan
