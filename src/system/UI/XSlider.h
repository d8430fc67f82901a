#pragma once

#include "system/UI/XDisplayObject.h"

namespace quellan {

class InputEvent;

/// The element of the tag "slider": a knob ("uiMarker") on a rail ("uiRail") that starts at the slider's left edge.
/// Every change of the value is reported to the screen or row above it. Without a rail it ignores touches.
class XSlider : public XDisplayObject {
public:
    using XDisplayObject::XDisplayObject;

    XDisplayObject* marker();
    XDisplayObject* rail();

    double getValue() const { return mValue; }
    /// Clamps the value to the range and moves the knob.
    void setValue(double value, bool notify = true);
    /// Value and knob stay until the next `setValue`.
    void setRange(double min, double max);
    void setup(double value, double min, double max, bool notify = true);

    void update() override;
    bool testHit(double x, double y) override;
    bool takesDrags() const override { return true; }
    void onTouchAction(const XUITouchAction& action, bool notifyParent = true) override;

private:
    void placeMarker();
    void moveTo(Point onCanvas);
    void onTouchMove(InputEvent& event);
    void onTouchFinished();
    void giveUpExclusiveInput();

    double mMinValue = 0;
    double mMaxValue = 100;
    double mValue = 0;
    double mMarkerShare = 0; ///< of the rail's width
    Weak<XDisplayObject> mMarker;
    Weak<XDisplayObject> mRail;
};

} // namespace quellan
