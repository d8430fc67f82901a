#pragma once

#include "system/UI/animation/XAnimation.h"

namespace quellan {

class XDisplayObject;

/// Eases an element to a slightly larger and brighter look, and back.
class XHighlightAnimation : public XAnimation {
public:
    explicit XHighlightAnimation(XDisplayObject* owner);

    /// 1 for the full highlight, 0 for none.
    void setTarget(double target) { mTarget = target; }

protected:
    void compute() override;

private:
    Weak<XDisplayObject> mOwner;
    double mTarget = 0;
    double mCurrent = 0;
};

} // namespace quellan
