#pragma once

#include <cstdint>
#include <vector>

#include "system/basic/SafeList.h"
#include "system/basic/Singleton.h"
#include "system/clock/IClockObject.h"
#include "system/clock/ITickObject.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

/// Drives the client: updates every frame, delayed calls, and a tick about once a second.
///
/// It owns none of its objects, and a disposed one drops out by itself. An error in one of them is reported, and
/// the others still get their turn.
class ClockManager : public XEventDispatcher, public Singleton<ClockManager> {
public:
    /// Ends every frame; the data is `delta`.
    static constexpr EventType UPDATE_EVENT = "updateEvent";
    static constexpr EventType TICK_EVENT = "tickEvent";

    /// Runs one frame. The main loop calls it.
    void frame();

    /// The frame time in seconds, as the mean of the last two intervals.
    double delta() const { return mDelta; }
    int getFPS() const;

    /// Clock objects are updated first to last.
    void addClockObject(Weak<IClockObject> object) { mClockObjects.add(object); }
    void addClockObjectAt(Weak<IClockObject> object, int position = 0) { mClockObjects.insert(position, object); }
    void removeClockObject(IClockObject* object) { mClockObjects.remove(object); }

    /// Tick objects are ticked newest first.
    void addTickObject(Weak<ITickObject> object) { mTickObjects.add(object); }
    void removeTickObject(ITickObject* object) { mTickObjects.remove(object); }

    /// Of the delays that fall due in one frame, the one due latest runs first.
    DelayData addDelay(double milliseconds, Callback<> callback);
    void removeDelay(DelayData delay);
    bool isPending(DelayData delay) const;

protected:
    void setUp() override;

private:
    struct Delay {
        DelayData data;
        Callback<> callback;
    };

    void update();
    void runDueDelays();
    void tick();

    std::int64_t mLastUpdateTime = 0;
    std::int64_t mLastTickTime = 0;
    double mLastInterval = 0;
    double mDelta = 0;
    SafeList<Weak<IClockObject>> mClockObjects;
    SafeList<Weak<ITickObject>> mTickObjects;
    /// Earliest first; among equals, newest first.
    std::vector<Delay> mDelays;
    std::uint64_t mLastDelayId = 0;
};

} // namespace quellan
