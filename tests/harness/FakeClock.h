#pragma once

#include <cstdint>

#include "platform/Clock.h"
#include "support/Hook.h"

namespace quellan::test {

/// The time while it lives: it stands still until it is moved. Declare it before anything that reads the time.
class FakeClock : public platform::Clock {
public:
    /// 2030-01-01 12:00 UTC.
    static constexpr double EPOCH_AT_START = 1893499200000;
    static constexpr std::uint32_t FRAME_MS = 16;

    FakeClock();

    std::int64_t milliseconds() const override { return mNow; }
    double epochMilliseconds() const override { return EPOCH_AT_START + mNow; }
    int utcOffset() const override { return mUtcOffset; }
    void setUtcOffset(int seconds) { mUtcOffset = seconds; }

    /// Moves the time without running a frame.
    void advance(std::uint32_t milliseconds) { mNow += milliseconds; }
    /// Moves the time, polls the network, runs one frame of the `ClockManager` and collects the garbage.
    void frame(std::uint32_t milliseconds = FRAME_MS);
    /// Runs frames of `step` milliseconds until the time has passed.
    void run(std::uint32_t milliseconds, std::uint32_t step = FRAME_MS);

private:
    Hook<platform::Clock> mHook{*this};
    std::int64_t mNow = 0;
    int mUtcOffset = 0;
};

} // namespace quellan::test
