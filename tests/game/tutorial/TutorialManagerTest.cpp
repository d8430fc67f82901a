/*
 * Puts a TutorialManager through loading, solving and scanning with a fake clock and a fake
 * server. The fixture is the manager's display as well: it hands out the hints and records
 * finished tutorials and the zoom lock, which the tests compare afterwards. Loading and scanning
 * take time, so a test runs the clock before it looks at their results.
 */
#include <gtest/gtest.h>

#include <span>
#include <string>
#include <utility>
#include <vector>

#include "game/tutorial/TutorialDisplay.h"
#include "game/tutorial/TutorialManager.h"
#include "harness/FakeClock.h"
#include "harness/FakeServer.h"

namespace quellan::test {
namespace {

struct SwitchedHint : BaseHint {
    using BaseHint::BaseHint;
    bool check() override { return holds; }
    bool holds = true;
};

struct RepairTutorial : ITutorial {
    Tutorial id() const override { return Tutorial::BAD_CONDITION; }
    void setStep(int) override {}
    void check() override { ++checks; }
    void solve() override { solved = true; }
    bool isDue() override { return due; }
    bool isOutOfSight() const override { return outOfSight; }

    int checks = 0;
    bool solved = false;
    bool due = true;
    bool outOfSight = false;
};

struct TutorialProgress : testing::Test, TutorialDisplay {
    // The span does not own the hints. It points into hintList, so assigning a new list ends the
    // life of a span handed out earlier.
    std::span<const Ref<BaseHint>> hints() override { return hintList; }
    void showFinished(Tutorial id, bool completed) override { finished.emplace_back(id, completed); }
    void blockZoomOut(bool blocked) override { zoomBlocked = blocked; }

    FakeClock time;
    FakeServer server;
    TutorialManager& manager = TutorialManager::instance();
    std::vector<Ref<BaseHint>> hintList;
    std::vector<std::pair<Tutorial, bool>> finished;
    bool zoomBlocked = false;
    // Declared last so that it is destroyed first, while the lists that the display writes to
    // still exist.
    Hook<TutorialDisplay> display{*this};
};

TEST_F(TutorialProgress, TheLoadTriesUntilItHasTheCounts) {
    server.makeUnreachable("player/tutorial");
    manager.startTask();
    time.run(1000);
    // The server starts to answer only after a second of failed loading. Without a second
    // startTask, the count has to arrive within the next four seconds.
    server.answer("player/tutorial", Value::array({{{"tutorial", 5}, {"count", 2}}}));
    time.run(4000);
    EXPECT_EQ(TutorialManager::instance().getTutorialCount(Tutorial::FREE_TRANSPORTER_SLOT), 2);
}

TEST_F(TutorialProgress, SolvingCountsOnceOrWhileTheTutorialRuns) {
    // With false as the second argument a solve counts only while that tutorial runs, and none
    // does yet.
    EXPECT_FALSE(manager.solve(Tutorial::BAD_CONDITION, false));
    EXPECT_TRUE(manager.solve(Tutorial::BAD_CONDITION));
    EXPECT_FALSE(manager.solve(Tutorial::BAD_CONDITION));

    const auto tutorial = make<RepairTutorial>();
    manager.startTutorial(tutorial);
    EXPECT_TRUE(zoomBlocked);
    // The same call as at the start now succeeds, because the tutorial is running. It ends the
    // tutorial, which also releases the zoom.
    EXPECT_TRUE(manager.solve(Tutorial::BAD_CONDITION, false));
    EXPECT_FALSE(manager.solve(Tutorial::BAD_CONDITION)) << "until its dialog has been closed";
    EXPECT_TRUE(tutorial->solved);
    EXPECT_FALSE(zoomBlocked);
    EXPECT_EQ(finished, (decltype(finished){{Tutorial::BAD_CONDITION, false}, {Tutorial::BAD_CONDITION, true}}));
    EXPECT_EQ(server.count("player/tutorial/mark"), 2);
}

TEST_F(TutorialProgress, ScansSkipLowHintsAndRestDuringATutorial) {
    const auto normal = make<SwitchedHint>(Tutorial::INVEST, 2);
    hintList = {make<SwitchedHint>(Tutorial::COLONY_TICK_INFO, 1, BaseHint::HINT_LOW), normal};
    std::string events;
    manager.registerXEventListener(manager, TutorialManager::HINT_EVENT, [&] { events += 'h'; });
    manager.registerXEventListener(manager, TutorialManager::NO_HINT_EVENT, [&] { events += 'n'; });
    manager.start();
    time.run(60 * FakeClock::FRAME_MS);
    EXPECT_EQ(manager.currentHint(), normal);

    const auto tutorial = make<RepairTutorial>();
    manager.startTutorial(tutorial);
    // The hint stops holding during the tutorial, yet no 'n' may follow until the tutorial has
    // ended, as scans rest meanwhile.
    normal->holds = false;
    time.run(100 * FakeClock::FRAME_MS);
    // 100 frames bring 10 checks, one in ten frames.
    EXPECT_EQ(tutorial->checks, 10);
    EXPECT_EQ(events, "hh");

    manager.startTutorial(nullptr);
    time.run(100 * FakeClock::FRAME_MS);
    EXPECT_FALSE(tutorial->valid());
    EXPECT_EQ(events, "hhn");
}

} // namespace
} // namespace quellan::test
