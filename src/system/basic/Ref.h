#pragma once

// The two kinds of link to an object: `Ref` owns, `Weak` does not. See docs/objects.md.
//
// Both convert from and to plain pointers, and both work as members while their class is only declared.

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <utility>

namespace quellan {

class BaseObject;

/// An empty link was followed. Like any other error it is reported at the top of the frame.
class EmptyLinkError : public std::logic_error {
public:
    EmptyLinkError() : std::logic_error("An empty link was followed") {}
};

namespace detail {

/// What links know of an object. Records are reused but never freed, so a link can always ask its record.
struct Life {
    BaseObject* object = nullptr;
    /// Goes up when the object has been disposed, which empties every weak link to it.
    std::uint32_t generation = 0;
    std::uint32_t owners = 0;
    bool ended = false;
    bool awaitsCollection = false;
};

Life* lifeOf(const BaseObject* object);
void lostLastOwner(Life* life);
[[noreturn]] void throwEmptyLink();

/// `T` is an object's class, or an interface that the object implements.
template <class T>
Life* findLife(T* pointer) {
    if constexpr (std::derived_from<T, BaseObject>) {
        return lifeOf(pointer);
    } else {
        const auto* object = dynamic_cast<const BaseObject*>(pointer);
        if (pointer && !object) {
            throw std::logic_error("Only a BaseObject can be linked to");
        }
        return lifeOf(object);
    }
}

} // namespace detail

/// Keeps an object's memory. It does not keep the object from being disposed: ask `valid()`.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(U* object) : Ref(object, detail::findLife(object)) {}
    template <class U>
        requires(!std::same_as<U, T> && std::convertible_to<U*, T*>)
    Ref(const Ref<U>& other) : Ref(other.mPointer, other.mLife) {}
    /// From a weak link.
    template <class Link>
        requires std::convertible_to<typename Link::WeakTarget*, T*>
    Ref(const Link& link) : Ref(link.get()) {}
    Ref(const Ref& other) : Ref(other.mPointer, other.mLife) {}
    Ref(Ref&& other) noexcept : mPointer(other.mPointer), mLife(other.mLife) {
        other.mPointer = nullptr;
        other.mLife = nullptr;
    }

    Ref& operator=(Ref other) noexcept {
        std::swap(mPointer, other.mPointer);
        std::swap(mLife, other.mLife);
        return *this;
    }

    ~Ref() {
        if (mLife && --mLife->owners == 0) {
            detail::lostLastOwner(mLife);
        }
    }

    [[gnu::always_inline]] T* get() const { return mPointer; }
    [[gnu::always_inline]] operator T*() const { return mPointer; }
    T& operator*() const { return *operator->(); }
    [[gnu::always_inline]] T* operator->() const {
        if (!mPointer) {
            detail::throwEmptyLink();
        }
        return mPointer;
    }

    void reset() { *this = nullptr; }
    bool refersTo(const T* object) const { return mPointer == object; }

private:
    template <class>
    friend class Ref;

    Ref(T* pointer, detail::Life* life) : mPointer(pointer), mLife(life) {
        if (mLife) {
            ++mLife->owners;
        }
    }

    T* mPointer = nullptr;
    detail::Life* mLife = nullptr;
};

/// A link that reads as empty once its target has been disposed. As cheap to copy and to test as a pointer.
template <class T>
class Weak {
public:
    using WeakTarget = T;

    Weak() = default;
    Weak(std::nullptr_t) {}
    template <class U>
        requires std::convertible_to<U*, T*>
    Weak(U* object) {
        if (const detail::Life* life = detail::findLife(object); life && !life->ended) {
            mPointer = object;
            mLife = life;
            mGeneration = life->generation;
        }
    }
    template <class U>
        requires std::convertible_to<U*, T*>
    Weak(const Ref<U>& object) : Weak(object.get()) {}
    template <class U>
        requires(!std::same_as<U, T> && std::convertible_to<U*, T*>)
    Weak(const Weak<U>& other) : Weak(other.get()) {}

    [[gnu::always_inline]] T* get() const { return mLife && mLife->generation == mGeneration ? mPointer : nullptr; }
    [[gnu::always_inline]] operator T*() const { return get(); }
    T& operator*() const { return *operator->(); }
    [[gnu::always_inline]] T* operator->() const {
        if (!get()) {
            detail::throwEmptyLink();
        }
        return mPointer;
    }

    void reset() { *this = nullptr; }
    bool refersTo(const T* object) const { return get() == object; }

private:
    T* mPointer = nullptr;
    const detail::Life* mLife = nullptr;
    std::uint32_t mGeneration = 0;
};

} // namespace quellan
