#pragma once

#include "support/Geometry.h"
#include "system/events/XEvent.h"

namespace quellan {

/// A press, move, release or gesture step from `InputManager`. The objects are reused, so a field that a dispatch
/// does not set holds an older value, and a listener keeps no reference.
class InputEvent final : public XEvent {
public:
    static constexpr EventType TOUCH_EVENT = "InputManagerTouchEvent";
    static constexpr EventType DOUBLE_TOUCH_EVENT = "InputManagerDoubleTouchEvent";
    static constexpr EventType TOUCH_MOVE_EVENT = "InputManagerTouchMoveEvent";
    static constexpr EventType TOUCH_FINISHED_EVENT = "InputManagerTouchFinishedEvent";
    static constexpr EventType ZOOM_EVENT = "InputManagerZoomEvent";
    static constexpr EventType ROTATION_EVENT = "InputManagerRotationEvent";
    static constexpr EventType SLIDE_EVENT = "InputManagerSlideEvent";
    /// Only the UI toolkit uses this one, for a pointer that leaves an element.
    static constexpr EventType TOUCH_MOVE_OUT_EVENT = "InputManagerTouchMoveOutEvent";

    using XEvent::XEvent;

    /// In stage pixels.
    double x() const { return mPosition.x; }
    double y() const { return mPosition.y; }
    Point position() const { return mPosition; }
    void setPosition(Point position) { mPosition = position; }

    bool buttonDown() const { return mButtonDown; }
    void setButtonDown(bool down) { mButtonDown = down; }
    bool rightButtonDown() const { return mRightButtonDown; }
    void setRightButtonDown(bool down) { mRightButtonDown = down; }

    /// Positive when the fingers part, the pointer moves up or the wheel turns forward.
    double deltaZoom() const { return mDeltaZoom; }
    void setDeltaZoom(double delta) { mDeltaZoom = delta; }

    /// In degrees.
    double getDeltaRotation() const { return mDeltaRotation; }
    void setDeltaRotation(double degrees) { mDeltaRotation = degrees; }

    /// In thousands of pixels.
    double getDeltaSlideX() const { return mDeltaSlide.x; }
    double getDeltaSlideY() const { return mDeltaSlide.y; }
    void setDeltaSlide(Point delta) { mDeltaSlide = delta; }

    /// In pixels, since the previous move.
    double deltaX() const { return mDelta.x; }
    double deltaY() const { return mDelta.y; }
    void setDelta(Point delta) { mDelta = delta; }

private:
    Point mPosition;
    bool mButtonDown = false;
    bool mRightButtonDown = false;
    double mDeltaZoom = 0;
    double mDeltaRotation = 0;
    Point mDeltaSlide;
    Point mDelta;
};

} // namespace quellan
