#pragma once

#include "system/UI/animation/XAnimation.h"

namespace quellan {

/// The closing of a screen: it fades out while it shrinks to nothing.
class XFadeOutAnimation : public XAnimation {
public:
    static constexpr int DURATION_MS = 300;

    explicit XFadeOutAnimation(int durationMs = DURATION_MS, bool scaleOut = true)
        : XAnimation(Timing::Once, durationMs), mScaleOut(scaleOut) {}

protected:
    void compute() override;

private:
    bool mScaleOut;
};

} // namespace quellan
