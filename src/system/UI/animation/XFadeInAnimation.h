#pragma once

#include "system/UI/animation/XAnimation.h"

namespace quellan {

/// The opening of a screen: it fades in while it grows from half its size.
class XFadeInAnimation : public XAnimation {
public:
    static constexpr int DURATION_MS = 300;

    XFadeInAnimation() : XAnimation(Timing::Once, DURATION_MS) {}

protected:
    void compute() override;
};

} // namespace quellan
