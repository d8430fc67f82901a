#pragma once

#include <utility>
#include <vector>

#include "system/load/Task.h"

namespace quellan {

/// Runs tasks one after another, and owns itself while it does.
class SerialTasks : public Task {
public:
    SerialTasks() = default;
    /// Starts at once.
    explicit SerialTasks(std::vector<Ref<Task>> tasks, Callback<> onFinished = {})
        : Task(std::move(onFinished)), mTasks(std::move(tasks)), mStartsAtOnce(true) {}

    void setTasks(std::vector<Ref<Task>> tasks) { mTasks = std::move(tasks); }
    void addTask(Ref<Task> task) { mTasks.push_back(std::move(task)); }

    void startTask() override;

protected:
    void setUp() override;

private:
    void nextTask();

    /// Those that have not started.
    std::vector<Ref<Task>> mTasks;
    Ref<Task> mCurrent;
    bool mStartsAtOnce = false;
};

} // namespace quellan
