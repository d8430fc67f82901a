#pragma once

#include "system/events/XEvent.h"

namespace quellan {

/// The UI root's report of a pointer input. The "outside" kinds, which hit no element, are what moves the camera.
struct XUITouchEvent : XEvent {
    static constexpr EventType TOUCH = "xuiTouchclick";
    static constexpr EventType TOUCH_MOVE = "xuiTouchMove";
    static constexpr EventType TOUCH_ZOOM = "touchZoom";
    static constexpr EventType TOUCH_OUTSIDE = "clickOutside";
    static constexpr EventType DOUBLE_TOUCH_OUTSIDE = "clickDoubleOutside";
    static constexpr EventType TOUCH_FINISHED_OUTSIDE = "upOutside";
    static constexpr EventType TOUCH_MOVE_OUTSIDE = "moveOutside";
    static constexpr EventType TOUCH_ZOOM_OUTSIDE = "touchZoomOutside";
    /// Every release, on an element or not.
    static constexpr EventType TOUCH_FINISHED = "touchFinished";
    /// Every press, as a plain event whose subject is the element that was hit, or null.
    static constexpr EventType TOUCH_OBJECT = "touchObject";

    using XEvent::XEvent;

    int mouseX = 0; ///< canvas units
    int mouseY = 0;
    int deltaX = 0; ///< of a move, in stage pixels
    int deltaY = 0;
    double deltaZoom = 0;
    bool touchDown = false; ///< the button is held, or exactly one finger is down
    bool moved = false;     ///< a press that says so is reported late, as a drag, and is no tap
    bool rightMouse = false;
};

} // namespace quellan
