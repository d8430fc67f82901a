#pragma once

#include <cstdint>

#include "system/clock/ITickObject.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

/// Counts seconds down on the clock's ticks. The remaining time comes from the timer, so late ticks cause no drift.
class TickObject : public XEventDispatcher, public ITickObject {
public:
    /// Both events have this object as their subject.
    static constexpr EventType TICK_EVENT = "tickEvent";
    static constexpr EventType TICK_FINISHED_EVENT = "finishEvent";

    static constexpr int ENDLESS = 0x0FFFFFFF;

    explicit TickObject(int duration = ENDLESS, bool start = true) : mDuration(duration), mStartsAtOnce(start) {}

    /// Counts from now, unless it is counting already.
    void start();
    void stop();

    int duration() const { return mDuration; }
    void setDuration(int seconds) { mDuration = seconds; }
    /// The timer value at the start.
    std::int64_t startTime() const { return mStartTime; }
    /// Whole seconds, never negative.
    int remaining() const;

    void tick() override;

protected:
    void setUp() override;

private:
    int mDuration;
    bool mStartsAtOnce;
    bool mStarted = false;
    std::int64_t mStartTime = 0;
};

} // namespace quellan
