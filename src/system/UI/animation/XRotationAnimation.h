#pragma once

#include "system/UI/animation/XAnimation.h"

namespace quellan {

/// Turns an element steadily about its pivot.
class XRotationAnimation : public XAnimation {
public:
    explicit XRotationAnimation(double degreesPerMs = 0.01, bool loop = true)
        : XAnimation(loop ? Timing::Loop : Timing::Once), mSpeed(degreesPerMs) {}

protected:
    void compute() override;

private:
    double mSpeed;
};

} // namespace quellan
