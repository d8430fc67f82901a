#pragma once

#include <vector>

#include "system/basic/BaseObject.h"
#include "system/events/XEvent.h"

namespace quellan {

/// An object that sends events. Listeners run newest first, from a copy of the list as the dispatch found it; one
/// whose owner has been disposed meanwhile is skipped, and disposing the sender ends the dispatch.
///
/// Objects listen with `registerXEventListener`, which also cleans up after them.
class XEventDispatcher : public BaseObject {
public:
    static constexpr EventType DISPOSE = "XEventDispatcher::dispose";

    /// A listener that is already there keeps its place. Higher priorities run first, whatever their age.
    void addXEventListener(EventType type, const Listener& listener, int priority = 0);
    void removeXEventListener(EventType type, const Listener& listener);
    bool hasXEventListener(EventType type) const;

    void dispatchXEvent(XEvent& event);
    void dispatchXEvent(XEvent&& event) { dispatchXEvent(event); }
    void dispatchSimpleXEvent(EventType type);
    void dispatchSimpleXEvent(EventType type, const Value& data);
    void dispatchSimpleXEvent(EventType type, BaseObject* subject);

protected:
    /// Sends `DISPOSE`, then drops the listeners.
    void onDispose() override;

private:
    friend class BaseObject;

    struct Entry {
        EventType type;
        int priority;
        Listener listener;
    };

    void removeListenersOf(const BaseObject& owner);

    /// In reverse order of calling.
    std::vector<Entry> mListeners;
    bool mSilenced = false;
};

} // namespace quellan
