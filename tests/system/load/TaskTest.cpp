#include <gtest/gtest.h>

#include <vector>

#include "system/basic/ObjectHeap.h"
#include "system/load/ParallelTasks.h"
#include "system/load/SerialTasks.h"

namespace quellan::test {
namespace {

struct Step : Task {
    explicit Step(bool finishesAtOnce) : instant(finishesAtOnce) {}
    using Task::finishTask;

    void startTask() override {
        started = true;
        if (instant) {
            finishTask();
        }
    }

    bool instant;
    bool started = false;
};

TEST(Tasks, ChainsOwnThemselvesUntilTheirLastStepEnds) {
    int finished = 0;
    const auto slow = make<Step>(false), slower = make<Step>(false), last = make<Step>(true);
    const Weak<Task> chain = make<SerialTasks>(
        std::vector<Ref<Task>>{make<ParallelTasks>(),
                               make<ParallelTasks>(std::vector<Ref<Task>>{slower, make<Step>(true), slow}), last},
        Callback<>::unowned([&] { ++finished; }));

    slow->finishTask();
    slow->finishTask();
    collectGarbage();
    EXPECT_FALSE(last->started);

    slower->finishTask();
    EXPECT_EQ(finished, 1);
    collectGarbage();
    EXPECT_FALSE(chain);
}

} // namespace
} // namespace quellan::test
