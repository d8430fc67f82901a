/*
 * Starts the first task of a list and uses each task's finished event to start the next, until the
 * list is empty.
 */
#include "system/load/SerialTasks.h"

#include <utility>

namespace quellan {

void SerialTasks::setUp() {
    if (mStartsAtOnce) {
        startTask();
    }
}

void SerialTasks::startTask() {
    keepAlive();
    nextTask();
}

void SerialTasks::nextTask() {
    releaseXEventListener(std::exchange(mCurrent, nullptr), FINISHED_EVENT, &SerialTasks::nextTask);
    if (mTasks.empty()) {
        finishTask();
        return;
    }
    mCurrent = mTasks.front();
    mTasks.erase(mTasks.begin());
    // Listens before starting, since a task may finish within `startTask`.
    registerXEventListener(mCurrent, FINISHED_EVENT, &SerialTasks::nextTask);
    mCurrent->startTask();
}

} // namespace quellan
