#pragma once

#include "system/basic/ObjectHeap.h"

namespace quellan {

/// Gives an object class its single instance: `class Foo : public BaseObject, public Singleton<Foo>`.
///
/// The instance lives until it is disposed or `shutDownObjects` runs; the next use then makes a new one.
template <class T>
class Singleton {
public:
    /// Makes the instance on first use. It can already be reached while its `setUp` runs.
    static T& instance() {
        if (T* current = sInstance.get()) {
            return *current;
        }
        return create();
    }

    /// The instance if there is one. Dispose paths use this, so that they bring nothing back to life.
    static T* existing() { return sInstance.get(); }

protected:
    Singleton() = default;
    ~Singleton() {
        if (sLatest == this) {
            sLatest = nullptr;
        }
    }

private:
    static T& create() {
        // At shutdown, latecomers get the disposed instance: new ones could keep each other coming for ever.
        if (sLatest && ObjectHeap::isShuttingDown()) {
            return static_cast<T&>(*sLatest);
        }
        T* object = new T;
        sInstance = object;
        sLatest = object;
        ObjectHeap::startSingleton(*object);
        return *object;
    }

    static inline Weak<T> sInstance;
    static inline Singleton* sLatest = nullptr;
};

} // namespace quellan
