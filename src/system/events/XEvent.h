#pragma once

#include <utility>

#include "support/Value.h"
#include "system/basic/BaseObject.h"

namespace quellan {

/// One notification. It lives on the sender's stack, so a listener copies what it wants to keep.
/// Typed events derive from it and add fields.
struct XEvent {
    explicit XEvent(EventType eventType, Value eventData = {}) : type(eventType), data(std::move(eventData)) {}
    XEvent(const XEvent&) = default;
    XEvent& operator=(const XEvent&) = default;
    virtual ~XEvent() = default;

    /// True while the event is being dispatched.
    bool valid() const { return target != nullptr; }

    /// Null when the object is of another class.
    template <class T>
    T* subjectAs() const {
        return dynamic_cast<T*>(subject);
    }
    template <class T>
    T* targetAs() const {
        return dynamic_cast<T*>(target);
    }

    EventType type;
    Value data;
    /// Stands in for `data` where the sender attaches an object.
    BaseObject* subject = nullptr;
    XEventDispatcher* target = nullptr;
    /// A listener sets it to keep the event from the remaining ones.
    bool stop = false;
};

} // namespace quellan
