/*
 * Asks the clock about the call by its id, and only if a clock exists; without one, nothing is
 * pending.
 */
#include "system/clock/DelayData.h"

#include "system/clock/ClockManager.h"

namespace quellan {

bool DelayData::pending() const {
    const ClockManager* clock = ClockManager::existing();
    return clock && clock->isPending(*this);
}

void DelayData::cancel() const {
    if (ClockManager* clock = ClockManager::existing()) {
        clock->removeDelay(*this);
    }
}

} // namespace quellan
