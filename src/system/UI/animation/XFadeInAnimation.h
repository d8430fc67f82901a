#pragma once

#include "system/UI/animation/XAnimation.h"

namespace quellan {

/// The opening of a screen: it fades in, and as a rule grows from half its size.
class XFadeInAnimation : public XAnimation {
public:
    static constexpr int DURATION_MS = 300;

    explicit XFadeInAnimation(bool scaleIn = true) : XAnimation(Timing::Once, DURATION_MS), mScaleIn(scaleIn) {}

protected:
    void compute() override;

private:
    bool mScaleIn;
};

} // namespace quellan
