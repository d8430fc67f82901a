/*
 * Keeps listeners sorted and calls them from a copy, so that a listener may add or remove others,
 * or dispatch again, while a dispatch runs. The list is in ascending priority and the copy is used
 * up from its end, which puts high priorities and newer listeners first. Disposal silences the
 * dispatcher, which ends a running dispatch and refuses new listeners.
 */
#include "system/events/XEventDispatcher.h"

#include <algorithm>
#include <cstddef>
#include <utility>

namespace quellan {
namespace {

/// A dispatch's copy of its listeners. All copies share one stack, so that a warm dispatch allocates nothing.
class ListenerCopy {
public:
    // The copy owns the stack from mBase up. If a listener dispatches while two others still wait,
    // the inner copy starts at 2 and leaves those two alone. This relies on inner copies ending
    // before outer ones.
    ListenerCopy() : mStack(stack()), mBase(mStack.size()) {}
    // Drops what is left when a dispatch was stopped early or a listener threw.
    ~ListenerCopy() { mStack.resize(mBase); }

    bool empty() const { return mStack.size() == mBase; }
    void push(const Listener& listener) { mStack.push_back(listener); }

    Listener pop() {
        // Moved out before the call, because a nested dispatch may grow the shared vector and
        // invalidate references into it.
        Listener listener = std::move(mStack.back());
        mStack.pop_back();
        return listener;
    }

private:
    static std::vector<Listener>& stack() {
        thread_local std::vector<Listener> listeners;
        return listeners;
    }

    std::vector<Listener>& mStack;
    std::size_t mBase;
};

/// Names an event's target for one dispatch, however that ends. It puts the former one back, since a listener may pass
/// the event on through another dispatcher.
class TargetScope {
public:
    TargetScope(XEvent& event, XEventDispatcher& target)
        : mEvent(event), mFormer(std::exchange(event.target, &target)) {}
    ~TargetScope() { mEvent.target = mFormer; }

private:
    XEvent& mEvent;
    XEventDispatcher* mFormer;
};

} // namespace

void XEventDispatcher::addXEventListener(EventType type, const Listener& listener, int priority) {
    const auto isSame = [&](const Entry& entry) { return entry.type == type && entry.listener == listener; };
    if (mSilenced || !listener || std::ranges::any_of(mListeners, isSame)) {
        return;
    }
    // Entries whose listener has become empty are swept out only when the vector is full, so the
    // sweep may spare it from growing and most additions do without one.
    if (mListeners.size() == mListeners.capacity()) {
        std::erase_if(mListeners, [](const Entry& entry) { return !entry.listener; });
    }
    // Goes behind entries of equal priority. Adding 0 to the priorities 0, 0, 5 puts it at index
    // 2, so it runs after the 5 and before the older zeros.
    mListeners.insert(std::ranges::upper_bound(mListeners, priority, {}, &Entry::priority), {type, priority, listener});
}

void XEventDispatcher::removeXEventListener(EventType type, const Listener& listener) {
    std::erase_if(mListeners, [&](const Entry& entry) { return entry.type == type && entry.listener == listener; });
}

void XEventDispatcher::removeListenersOf(const BaseObject& owner) {
    std::erase_if(mListeners, [&](const Entry& entry) { return entry.listener.owner() == &owner; });
}

bool XEventDispatcher::hasXEventListener(EventType type) const {
    return std::ranges::any_of(mListeners, [type](const Entry& entry) { return entry.type == type && entry.listener; });
}

void XEventDispatcher::dispatchXEvent(XEvent& event) {
    if (mListeners.empty()) {
        return;
    }
    ListenerCopy pending;
    for (const Entry& entry : mListeners) {
        if (entry.type == event.type) {
            pending.push(entry.listener);
        }
    }
    // An event that is sent again must not start out stopped. When a listener passes the same
    // event on, a stop set in the inner dispatch ends the outer one too.
    event.stop = false;
    const TargetScope target(event, *this);
    while (!pending.empty() && !event.stop && !mSilenced) {
        pending.pop()(event);
    }
}

void XEventDispatcher::dispatchSimpleXEvent(EventType type) {
    // The typed null picks the overload that takes a subject.
    dispatchSimpleXEvent(type, static_cast<BaseObject*>(nullptr));
}

void XEventDispatcher::dispatchSimpleXEvent(EventType type, const Value& data) {
    // Without a listener the data is not copied into an event.
    if (hasXEventListener(type)) {
        dispatchXEvent(XEvent(type, data));
    }
}

void XEventDispatcher::dispatchSimpleXEvent(EventType type, BaseObject* subject) {
    if (hasXEventListener(type)) {
        XEvent event(type);
        event.subject = subject;
        dispatchXEvent(event);
    }
}

void XEventDispatcher::onDispose() {
    dispatchSimpleXEvent(DISPOSE);
    // Set only after DISPOSE has gone out, since a silenced dispatcher calls nobody.
    mSilenced = true;
    mListeners.clear();
    BaseObject::onDispose();
}

} // namespace quellan
