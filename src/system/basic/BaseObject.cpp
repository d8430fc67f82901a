/*
 * Runs the life of an object from its registration with ObjectHeap to disposal, and the links that
 * end with it. Disposal first runs onDispose(), then detaches the object's listeners, ends its
 * dependants and owned objects, and marks the life as ended. Listening, owning and depending all
 * record their links in lazily made holdings, which releaseHoldings() works through. Recycled
 * objects wait in pools by type instead.
 */
#include "system/basic/BaseObject.h"

#include <algorithm>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "system/basic/ObjectHeap.h"
#include "system/basic/Singleton.h"
#include "system/clock/ClockManager.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {
namespace {

class ObjectPools : public BaseObject, public Singleton<ObjectPools> {
public:
    std::unordered_map<std::type_index, std::vector<Ref<BaseObject>>> stacks;
};

/// Appends a link unless it is there. Links to what has ended are swept out whenever the list would have to grow.
template <class Link, class T>
void remember(std::vector<Link>& links, T* object) {
    // Null and repeated objects are ignored, so callers need not check for either.
    if (!object || std::ranges::any_of(links, [&](const Link& link) { return link.refersTo(object); })) {
        return;
    }
    // Sweeping only when the vector is full spreads its cost over many additions and often saves
    // the growth.
    if (links.size() == links.capacity()) {
        std::erase_if(links, [](const Link& link) { return !link || !link->valid(); });
    }
    links.emplace_back(object);
}

} // namespace

/// Made on first use: most objects never listen, call or own.
struct BaseObject::Holdings {
    std::vector<Weak<BaseObject>> dependants;
    std::vector<Weak<XEventDispatcher>> senders;
    std::vector<Ref<BaseObject>> owned;
};

BaseObject::BaseObject() : mLife(ObjectHeap::beginLife(*this)) {}

BaseObject::~BaseObject() {
    ObjectHeap::endLife(*mLife);
}

void BaseObject::dispose() {
    if (!mIsValid) {
        return;
    }
    // Cleared before anything else, so that a dispose() reached again from onDispose() or from a
    // dependant returns at once.
    mIsValid = false;
    const auto finish = [this] {
        releaseHoldings();
        mLife->ended = true;
        ++mLife->generation;
        // This comes last because it may give up the last owner.
        stopKeepingAlive();
    };
    try {
        onDispose();
    } catch (...) {
        // The links are released even when onDispose() throws, and the exception then goes on to
        // the caller.
        finish();
        throw;
    }
    finish();
}

void BaseObject::releaseHoldings() {
    // Taking the holdings out first means that calls coming back to this object while others are
    // disposed cannot change the lists being walked.
    const std::unique_ptr<Holdings> held = std::move(mHoldings);
    if (!held) {
        return;
    }
    for (XEventDispatcher* sender : held->senders) {
        // Senders are held weakly, so one that has gone reads as null.
        if (sender) {
            sender->removeListenersOf(*this);
        }
    }
    std::ranges::reverse(held->dependants); // The end of the first request must not send off the last.
    killArray(held->dependants);
    killArray(held->owned);
}

BaseObject::Holdings& BaseObject::holdings() {
    if (!mHoldings) {
        mHoldings = std::make_unique<Holdings>();
    }
    return *mHoldings;
}

void BaseObject::own(BaseObject* object) {
    if (!mLife->ended) {
        remember(holdings().owned, object);
    } else if (object) {
        // An ended object will not release its holdings again, so what it is given now is disposed
        // at once instead of being left behind.
        object->dispose();
    }
}

void BaseObject::disposeWithThis(BaseObject* dependant) {
    remember(holdings().dependants, dependant);
}

void BaseObject::unregister(BaseObject* object) {
    if (mHoldings) {
        std::erase_if(mHoldings->owned, [&](const Ref<BaseObject>& owned) { return owned.refersTo(object); });
    }
}

void BaseObject::keepAlive() {
    // However often this is called, the object counts as its own owner only once, so one
    // stopKeepingAlive() balances it. After disposal has begun it does nothing.
    if (mIsValid && !std::exchange(mKeepsItself, true)) {
        ++mLife->owners;
    }
}

void BaseObject::stopKeepingAlive() {
    if (std::exchange(mKeepsItself, false) && --mLife->owners == 0) {
        detail::lostLastOwner(mLife);
    }
}

Listener BaseObject::registerXEventListener(XEventDispatcher& target, EventType type, Method<XEvent&> listener,
                                            int priority) {
    Listener bound(this, std::move(listener));
    // Removing an equal listener first means that registering twice does not call it twice, and
    // that the new priority applies.
    target.removeXEventListener(type, bound);
    target.addXEventListener(type, bound, priority);
    // Lets releaseHoldings() find the sender later and detach this object from it.
    remember(holdings().senders, &target);
    return bound;
}

Listener BaseObject::registerXEventListener(XEventDispatcher* target, EventType type, Method<XEvent&> listener,
                                            int priority) {
    return target ? registerXEventListener(*target, type, std::move(listener), priority) : Listener();
}

void BaseObject::releaseXEventListener(XEventDispatcher& target, EventType type, Method<XEvent&> listener) {
    target.removeXEventListener(type, {this, std::move(listener)});
}

void BaseObject::releaseXEventListener(XEventDispatcher* target, EventType type, Method<XEvent&> listener) {
    if (target) {
        releaseXEventListener(*target, type, std::move(listener));
    }
}

void BaseObject::releaseXEventListeners(XEventDispatcher* target) {
    if (target) {
        target->removeListenersOf(*this);
    }
}

DelayData BaseObject::addDelay(double milliseconds, Method<> callback) {
    // Once disposal has begun no delay is started, and the caller gets an empty DelayData.
    return mIsValid ? ClockManager::instance().addDelay(milliseconds, {this, std::move(callback)}) : DelayData();
}

void BaseObject::recycle() {
    if (!mIsValid) {
        return;
    }
    // The type is the object's actual class, not BaseObject, so each class has its own pool.
    // Recycling twice still leaves a single entry.
    remember(ObjectPools::instance().stacks[typeid(*this)], this);
}

BaseObject* BaseObject::takeFromPool(const std::type_info& type) {
    auto& stack = ObjectPools::instance().stacks[type];
    // The object recycled last comes out first. Those disposed while waiting are dropped on the
    // way, and null tells the caller that the pool had nothing usable.
    while (!stack.empty()) {
        BaseObject* object = stack.back();
        stack.pop_back();
        if (object->valid()) {
            object->onPoolRecreate();
            return object;
        }
    }
    return nullptr;
}

} // namespace quellan
