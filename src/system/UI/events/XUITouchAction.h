#pragma once

#include "support/Numbers.h"
#include "system/input/InputEvent.h"

namespace quellan {

class XDisplayObject;

/// One pointer input, as the UI root hands it to the element under the pointer. Receivers must not keep it.
struct XUITouchAction {
    static constexpr EventType PRESS = InputEvent::TOUCH_EVENT;
    static constexpr EventType MOVE = InputEvent::TOUCH_MOVE_EVENT;
    static constexpr EventType RELEASE = InputEvent::TOUCH_FINISHED_EVENT;
    static constexpr EventType DOUBLE_TOUCH = InputEvent::DOUBLE_TOUCH_EVENT;
    static constexpr EventType ZOOM = InputEvent::ZOOM_EVENT;
    static constexpr EventType MOVE_OUT = InputEvent::TOUCH_MOVE_OUT_EVENT;

    EventType type = "";
    XDisplayObject* element = nullptr; ///< the element that was hit
    double globalX = 0;                ///< whole canvas units
    double globalY = 0;
    bool leftButtonDown = false;
    bool rightButtonDown = false;
    double deltaZoom = 0; ///< of the latest zoom

    XUITouchAction& setStd(EventType newType, XDisplayObject* target, double x, double y, bool leftDown) {
        type = newType;
        element = target;
        globalX = toInt(x);
        globalY = toInt(y);
        leftButtonDown = leftDown;
        return *this;
    }
    void reset() { *this = {}; }
};

/// How `XDisplayObject::TOUCH_ACTION_EVENT` carries the action.
struct XTouchActionEvent : XEvent {
    XTouchActionEvent(EventType eventType, const XUITouchAction& touch) : XEvent(eventType), action(touch) {}

    const XUITouchAction& action;
};

} // namespace quellan
