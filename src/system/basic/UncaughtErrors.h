#pragma once

#include <exception>

#include "support/Hook.h"

namespace quellan {

/// Where errors end that nothing handled. The application hooks in to report them; unhooked, they are logged.
class UncaughtErrors {
public:
    virtual ~UncaughtErrors() = default;
    virtual void onUncaughtError(const std::exception& error);
};

/// Runs one unit of work (an update, an answer, an input event), so that an error in it is reported and ends only it.
template <class Work>
void guarded(Work&& work) {
    try {
        work();
    } catch (const std::exception& error) {
        Hook<UncaughtErrors>::get().onUncaughtError(error);
    }
}

} // namespace quellan
