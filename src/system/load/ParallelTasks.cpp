#include "system/load/ParallelTasks.h"

namespace quellan {

void ParallelTasks::startTask() {
    if (mTasks.empty()) {
        finishTask();
        return;
    }
    keepAlive();
    // A copy, since a task may finish, and leave the list, while it is being started.
    for (const Ref<Task>& task : std::vector(mTasks)) {
        registerXEventListener(task, FINISHED_EVENT, &ParallelTasks::onTaskFinished);
        task->startTask();
    }
}

void ParallelTasks::onTaskFinished(XEvent& event) {
    releaseXEventListener(event.target, FINISHED_EVENT, &ParallelTasks::onTaskFinished);
    std::erase_if(mTasks, [&](const Ref<Task>& task) { return task.get() == event.target; });
    if (mTasks.empty()) {
        finishTask();
    }
}

} // namespace quellan
