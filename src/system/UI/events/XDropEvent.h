#pragma once

#include "system/UI/XDisplayObject.h"

namespace quellan {

/// The end of a drag, which the UI root sends as `XDisplayObject::DROP_EVENT`.
struct XDropEvent : XEvent {
    XDropEvent(XDisplayObject* dragged, XDisplayObject* under)
        : XEvent(XDisplayObject::DROP_EVENT), drag(dragged), drop(under) {}

    XDisplayObject* drag;
    XDisplayObject* drop; ///< null over empty space
};

} // namespace quellan
