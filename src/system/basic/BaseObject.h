#pragma once

#include <memory>
#include <string_view>
#include <typeinfo>
#include <utility>

#include "support/Value.h"
#include "system/basic/Callback.h"
#include "system/basic/IDisposable.h"
#include "system/basic/Ref.h"
#include "system/clock/DelayData.h"
#include "system/events/EventType.h"

namespace quellan {

class IRequestHandler;
class NetRequest;
class XEventDispatcher;
struct XEvent;

using Listener = Callback<XEvent&>;
using RequestCallback = Callback<NetRequest&>;

/// The base of every manager, model, screen and render object (docs/objects.md).
///
/// It remembers the listeners, delays, requests and objects that it acquires and releases them when disposed.
/// `dispose` frees no memory: the object stays readable until the end of the frame in which its last `Ref` went.
class BaseObject : public IDisposable {
public:
    BaseObject();
    BaseObject(const BaseObject&) = delete;
    BaseObject& operator=(const BaseObject&) = delete;
    ~BaseObject() override;

    /// False from the first moment of `dispose` on.
    bool valid() const final { return mIsValid; }

    /// Ends the object's work. Only the first call does anything.
    void dispose() final;

    /// Owns the object, and disposes it together with this one. Returns it, to set a field in the same statement.
    template <class T>
    Ref<T> registerObject(Ref<T> object) {
        own(object);
        return object;
    }
    /// Gives up an owned object without disposing it.
    void unregister(BaseObject* object);

    /// Listens until released or disposed. Registering again makes the listener the newest. Returns the token with
    /// which the target's `removeXEventListener` releases a lambda.
    Listener registerXEventListener(XEventDispatcher& target, EventType type, Method<XEvent&> listener,
                                    int priority = 0);
    void releaseXEventListener(XEventDispatcher& target, EventType type, Method<XEvent&> listener);
    /// The same, doing nothing without a target.
    Listener registerXEventListener(XEventDispatcher* target, EventType type, Method<XEvent&> listener,
                                    int priority = 0);
    void releaseXEventListener(XEventDispatcher* target, EventType type, Method<XEvent&> listener);
    /// Stops all listening to the target.
    void releaseXEventListeners(XEventDispatcher* target);

    /// Calls back once, on the first frame after the time has passed, unless this object is disposed by then.
    DelayData addDelay(double milliseconds, Method<> callback);

    /// Sends a request, by default to the game server. Disposing this object drops it: neither callback runs.
    Ref<NetRequest> call(std::string_view path, Value params = {}, Method<NetRequest&> onSuccess = {},
                         Method<NetRequest&> onFailure = {}, Value additionalData = {},
                         IRequestHandler* requestHandler = nullptr, std::string_view serverUrl = {});

    /// Hands the object, as it is, to the pool of its own class.
    virtual void recycle();

    /// The object of exactly this class that was recycled last, or none.
    template <class T>
    static Ref<T> getPoolObject() {
        return static_cast<T*>(takeFromPool(typeid(T)));
    }

    /// Disposes what the link points to, if anything, and empties the link first.
    template <class Link>
    static void kill(Link& link) {
        if (auto* object = link.get()) {
            link = nullptr;
            object->dispose();
        }
    }

    /// Disposes every object in a container of links (or the values of a map), and empties the container first.
    template <class Container>
    static void killArray(Container& links) {
        for (auto& entry : std::exchange(links, {})) {
            if constexpr (requires { entry.second; }) {
                kill(entry.second);
            } else if (entry) {
                entry->dispose();
            }
        }
    }

protected:
    /// Runs right after construction, when overrides work. Constructors only store their arguments.
    virtual void setUp() {}

    /// Releases what the subclass holds; calls the base class's at its end. Runs once. Weak links to this object
    /// last until it returns.
    virtual void onDispose() {}

    /// The object has been taken from the pool again.
    virtual void onPoolRecreate() {}

    /// What `call` uses when it is given no failure callback.
    virtual RequestCallback defaultFailureCallback() { return {}; }

    /// Lets a running operation own itself, until it is disposed or calls `stopKeepingAlive`.
    void keepAlive();
    void stopKeepingAlive();

    /// Disposes the object together with this one, should it still exist then. Does not own it.
    void disposeWithThis(BaseObject* dependant);

private:
    template <class T, class... Args>
    friend Ref<T> make(Args&&... args);
    friend detail::Life* detail::lifeOf(const BaseObject* object);
    friend class ObjectHeap;

    struct Holdings;

    Holdings& holdings();
    void own(BaseObject* object);
    void releaseHoldings();
    static BaseObject* takeFromPool(const std::type_info& type);

    detail::Life* mLife;
    std::unique_ptr<Holdings> mHoldings;
    bool mIsValid = true;
    bool mKeepsItself = false;
};

/// The one way to make an object: constructs it, then runs its `setUp`.
template <class T, class... Args>
Ref<T> make(Args&&... args) {
    Ref<T> object = new T(std::forward<Args>(args)...);
    static_cast<BaseObject*>(object.get())->setUp();
    return object;
}

/// The object as a `T`, or null when it is none. Takes a pointer or either kind of link.
template <class T>
T* as(BaseObject* object) {
    return dynamic_cast<T*>(object);
}

} // namespace quellan
