#pragma once

#include <cassert>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <memory>
#include <new>
#include <type_traits>
#include <utility>

#include "system/basic/Ref.h"

namespace quellan {

template <class... Args>
class Callback;

namespace detail {

std::uint64_t nextLambdaId();

/// The class and the parameter of a member function that takes exactly one.
template <class>
struct Signature {};
template <class R, class C, class P>
struct Signature<R (C::*)(P)> {
    using Parameter = P;
};
template <class R, class C, class P>
struct Signature<R (C::*)(P) const> : Signature<R (C::*)(P)> {};

/// Calls `call` with the arguments, with none, or with the one argument cast down to the class that `Member` takes.
template <class Member, class Call, class... Args>
void callLoosely(Call& call, Args&&... args) {
    if constexpr (std::is_invocable_v<Call&, Args...>) {
        call(std::forward<Args>(args)...);
    } else if constexpr (std::is_invocable_v<Call&>) {
        call();
    } else {
        call(dynamic_cast<typename Signature<Member>::Parameter>(args)...);
    }
}

} // namespace detail

/// A member function or a lambda that has no owner yet. Operations of `BaseObject` take one and supply `this`.
///
/// The function may leave out all its parameters, and a listener may name the event's own class.
template <class... Args>
class Method {
public:
    Method() = default;
    Method(std::nullptr_t) {}

    template <class F, class C>
        requires std::is_function_v<F>
    Method(F C::*member) : mInvoke(&invokeMember<F, C>) {
        static_assert(sizeof member <= sizeof mStorage);
        std::memcpy(mStorage, &member, sizeof member);
    }

    template <class F>
        requires(std::is_class_v<F> && requires { &F::operator(); } && !std::same_as<F, Callback<Args...>>)
    Method(F lambda) : mInvoke(&invokeLambda<F>), mId(detail::nextLambdaId()) {
        if constexpr (FITS<F>) {
            new (mStorage) F(lambda);
        } else {
            mClosure = std::make_shared<F>(std::move(lambda));
        }
    }

    /// Passes on to another object's callback.
    Method(const Callback<Args...>& callback) {
        if (callback) {
            *this = Method([callback](Args... args) { callback(std::forward<Args>(args)...); });
        }
    }

    explicit operator bool() const { return mInvoke != nullptr; }

    /// Member functions are equal when they are the same; a lambda equals only the copies of its `Method`.
    bool operator==(const Method& other) const {
        return mInvoke == other.mInvoke && mId == other.mId &&
               (mId != 0 || std::memcmp(mStorage, other.mStorage, sizeof mStorage) == 0);
    }

private:
    friend class Callback<Args...>;

    static constexpr std::size_t STORAGE_SIZE = 3 * sizeof(void*);

    /// Small lambdas without state of their own need no allocation.
    template <class F>
    static constexpr bool FITS =
        sizeof(F) <= STORAGE_SIZE && alignof(F) <= alignof(void*) && std::is_trivially_copyable_v<F> &&
        (std::is_invocable_v<const F&, Args...> || std::is_invocable_v<const F&>);

    template <class F, class C>
    static void invokeMember(const Method& self, BaseObject* owner, Args... args) {
        F C::*member;
        std::memcpy(&member, self.mStorage, sizeof member);
        C* object;
        if constexpr (std::is_base_of_v<BaseObject, C>) {
            assert(dynamic_cast<C*>(owner) && "the member function is not the owner's");
            object = static_cast<C*>(owner);
        } else {
            object = &dynamic_cast<C&>(*owner);
        }
        auto call = [&]<class... A>(A&&... a) -> decltype(void((object->*member)(std::forward<A>(a)...))) {
            (object->*member)(std::forward<A>(a)...);
        };
        detail::callLoosely<F C::*>(call, std::forward<Args>(args)...);
    }

    template <class F>
    static void invokeLambda(const Method& self, BaseObject*, Args... args) {
        if constexpr (FITS<F>) {
            const F& lambda = *std::launder(reinterpret_cast<const F*>(self.mStorage));
            detail::callLoosely<decltype(&F::operator())>(lambda, std::forward<Args>(args)...);
        } else {
            F& lambda = *static_cast<F*>(self.mClosure.get());
            detail::callLoosely<decltype(&F::operator())>(lambda, std::forward<Args>(args)...);
        }
    }

    void (*mInvoke)(const Method&, BaseObject*, Args...) = nullptr;
    alignas(void*) unsigned char mStorage[STORAGE_SIZE] = {};
    std::shared_ptr<void> mClosure;
    std::uint64_t mId = 0;
};

/// A function to call later on behalf of an owner: `{this, &Screen::onDone}` or `{this, [this] { ... }}`.
///
/// It never keeps its owner alive. Calling an empty one, or one whose owner is disposed, does nothing. A copy of a
/// lambda's callback is the token with which the lambda is removed again.
template <class... Args>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    Callback(BaseObject* owner, Method<Args...> method) : mOwner(owner), mMethod(std::move(method)) {}

    /// For code that has no object to stand for it: tests, and lambdas that capture nothing mortal.
    static Callback unowned(Method<Args...> lambda) {
        Callback callback(nullptr, std::move(lambda));
        callback.mUnowned = true;
        return callback;
    }

    /// True when calling would run something.
    explicit operator bool() const { return mMethod && (mUnowned || mOwner); }
    BaseObject* owner() const { return mOwner; }

    void operator()(Args... args) const {
        if (*this) {
            // The function may overwrite or destroy the very callback that runs it.
            const Method<Args...> method = mMethod;
            method.mInvoke(method, mOwner, std::forward<Args>(args)...);
        }
    }

    bool operator==(const Callback& other) const { return owner() == other.owner() && mMethod == other.mMethod; }

private:
    Weak<BaseObject> mOwner;
    Method<Args...> mMethod;
    bool mUnowned = false;
};

} // namespace quellan
