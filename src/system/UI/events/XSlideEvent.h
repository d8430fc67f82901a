#pragma once

#include "system/events/XEvent.h"

namespace quellan {

/// One step of a slide over an element that has the "slide" flag.
struct XSlideEvent : XEvent {
    static constexpr EventType SLIDE_EVENT = "slideXDisplayObject";
    /// A plain event, from the UI root and then from the element.
    static constexpr EventType SLIDE_FINISHED_EVENT = "slideFinishedXDisplayObject";

    XSlideEvent(int dx, int dy) : XEvent(SLIDE_EVENT), deltaX(dx), deltaY(dy) {}

    /// Canvas units; positive when the pointer moves left or up.
    int deltaX;
    int deltaY;
};

} // namespace quellan
