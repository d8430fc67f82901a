/*
 * Ends a task: self-ownership stops, listeners hear of it, then the callback runs.
 */
#include "system/load/Task.h"

#include <utility>

namespace quellan {

void Task::finishTask() {
    stopKeepingAlive();
    dispatchSimpleXEvent(FINISHED_EVENT);
    std::exchange(mOnFinished, nullptr)();
}

} // namespace quellan
