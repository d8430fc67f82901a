#pragma once

namespace quellan {

/// The place where a higher layer plugs its implementation into an interface of a lower one.
///
/// The interface's methods do nothing by default, so a caller never checks: `Hook<Toasts>::get().show(text)`.
/// Whoever implements it keeps a `Hook<Toasts>` next to the implementation; it is connected while that lives.
template <class Interface>
class Hook {
public:
    explicit Hook(Interface& implementation) : mImplementation(implementation), mOlder(sNewest) { sNewest = this; }

    ~Hook() {
        Hook** link = &sNewest;
        while (*link != this) {
            link = &(*link)->mOlder;
        }
        *link = mOlder;
    }

    Hook(const Hook&) = delete;
    Hook& operator=(const Hook&) = delete;

    /// The implementation that was connected last.
    static Interface& get() {
        static Interface unconnected;
        return sNewest ? sNewest->mImplementation : unconnected;
    }

private:
    static inline Hook* sNewest = nullptr;

    Interface& mImplementation;
    Hook* mOlder;
};

} // namespace quellan
