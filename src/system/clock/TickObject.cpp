/*
 * Joins the clock's tick list on start and works out the remaining seconds from the stored start
 * time. A tick sends its event first; once no time is left, the finish event follows and the
 * object leaves the list.
 */
#include "system/clock/TickObject.h"

#include <algorithm>
#include <utility>

#include "support/Numbers.h"
#include "system/clock/ClockManager.h"
#include "system/utils/Utils.h"

namespace quellan {

void TickObject::setUp() {
    if (mStartsAtOnce) {
        start();
    }
}

void TickObject::start() {
    if (!std::exchange(mStarted, true)) {
        ClockManager::instance().addTickObject(this);
        mStartTime = Utils::timer();
    }
}

void TickObject::stop() {
    // The exchange comes before the clock check, so the flag is cleared even without a clock.
    if (ClockManager* clock = ClockManager::existing(); std::exchange(mStarted, false) && clock) {
        clock->removeTickObject(this);
    }
}

int TickObject::remaining() const {
    return toInt(std::max(0.0, mDuration - Utils::secondsSince(mStartTime)));
}

void TickObject::tick() {
    dispatchSimpleXEvent(TICK_EVENT, this);
    if (remaining() <= 0) {
        dispatchSimpleXEvent(TICK_FINISHED_EVENT, this);
        stop();
    }
}

} // namespace quellan
