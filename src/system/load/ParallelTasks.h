#pragma once

#include <utility>
#include <vector>

#include "system/load/Task.h"

namespace quellan {

/// Runs tasks side by side and finishes with the last of them. It owns itself from `startTask` until then.
class ParallelTasks : public Task {
public:
    explicit ParallelTasks(std::vector<Ref<Task>> tasks = {}, Callback<> onFinished = {})
        : Task(std::move(onFinished)), mTasks(std::move(tasks)) {}

    void setTasks(std::vector<Ref<Task>> tasks) { mTasks = std::move(tasks); }
    void addTask(Ref<Task> task) { mTasks.push_back(std::move(task)); }

    void startTask() override;

private:
    void onTaskFinished(XEvent& event);

    /// Those that have not finished.
    std::vector<Ref<Task>> mTasks;
};

} // namespace quellan
