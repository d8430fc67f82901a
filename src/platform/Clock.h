#pragma once

#include <cstdint>

namespace quellan::platform {

/// The machine's time. Everything reads it through `Clock::current()`, so that a test can stand in for it.
class Clock {
public:
    virtual ~Clock() = default;

    /// The clock that is hooked in (`Hook<Clock>`), or else the real one.
    static Clock& current();

    /// Milliseconds since the program started, with any time that the machine slept; never goes back.
    virtual std::int64_t milliseconds() const;
    /// Milliseconds since 1970, UTC.
    virtual double epochMilliseconds() const;
    /// How far local time is ahead of UTC, in seconds.
    virtual int utcOffset() const;
};

} // namespace quellan::platform
