/*
 * Steps a fake clock and checks what the clock manager does in a frame: updates, ticks, delays and
 * queued disposals. Actors append letters to a shared trace, so that one string shows both what
 * ran and in which order. Time moves only when a test calls frame, run or advance, which lets the
 * tests hit a limit to the millisecond.
 */
#include <gtest/gtest.h>

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <utility>

#include "harness/FakeClock.h"
#include "harness/Warnings.h"
#include "system/clock/ClockManager.h"
#include "system/clock/DisposeManager.h"
#include "system/clock/TickObject.h"

namespace quellan::test {
namespace {

/// Runs an action on every update and tick.
struct Actor : BaseObject, IClockObject, ITickObject {
    explicit Actor(std::function<void()> work) : action(std::move(work)) {}
    void update() override { action(); }
    void tick() override { action(); }

    std::function<void()> action;
};

struct Clock : testing::Test {
    Ref<Actor> writer(char letter) {
        return make<Actor>([this, letter] { trace += letter; });
    }

    FakeClock time;
    ClockManager& clock = ClockManager::instance();
    std::string trace;
};

TEST_F(Clock, DeltaIsTheMeanOfTwoIntervals) {
    time.frame(16);
    // The interval before the first frame counts as zero: (0 + 16) / 2 = 8 ms. The next mean is
    // (16 + 18) / 2 = 17 ms, and 1000 / 17 = 58.8 is cut to 58 frames per second.
    EXPECT_DOUBLE_EQ(clock.delta(), 0.008);
    time.frame(18);
    EXPECT_DOUBLE_EQ(clock.delta(), 0.017);
    EXPECT_EQ(clock.getFPS(), 58);
}

TEST_F(Clock, TicksNewestFirstAfterMoreThanASecond) {
    const auto a = writer('a'), b = writer('b');
    clock.addTickObject(a);
    clock.addTickObject(b);
    // Exactly 1000 ms are not enough for a tick, but 1001 are. The 9000 ms later on bring one
    // tick, not nine.
    time.frame(1000);
    EXPECT_EQ(trace, "");
    time.frame(1);
    time.frame(1000);
    EXPECT_EQ(trace, "ba");
    time.frame(9000);
    EXPECT_EQ(trace, "baba");
}

TEST_F(Clock, AnUpdateMayChangeTheListOrFail) {
    const auto early = writer('e'), removed = writer('r'), last = writer('l');
    const auto meddler = make<Actor>([&] {
        // The new entry joins the list during the walk and waits for the next frame. The disposed
        // one is skipped, and the error does not keep the last from its turn. The first frame adds
        // "l", the second "el".
        clock.addClockObjectAt(early);
        removed->dispose();
        throw std::runtime_error("broken");
    });
    for (const auto& object : {meddler, removed, last}) {
        clock.addClockObject(object);
    }
    const ExpectWarning warning("broken");
    time.frame();
    meddler->dispose();
    time.frame();
    EXPECT_EQ(trace, "lel");
}

// A delay needs more than its time, so the one of 90 ms does not run at 90. At 101 ms the later
// due time goes first, and equal ones keep the order in which they were added: 1, 2, 3. The delay
// of 0 ms added meanwhile waits for the next frame.
TEST_F(Clock, DelaysRunLatestFirstAndOnlyAfterTheirTime) {
    const auto owner = make<BaseObject>();
    owner->addDelay(100, [&] { trace += '1'; });
    owner->addDelay(100, [&] { trace += '2'; });
    owner->addDelay(90, [&] {
        trace += '3';
        owner->addDelay(0, [&] { trace += '4'; });
    });
    time.frame(90);
    EXPECT_EQ(trace, "");
    time.frame(11);
    EXPECT_EQ(trace, "123");
    time.frame(1);
    EXPECT_EQ(trace, "1234");
}

TEST_F(Clock, DelaysEndWithTheirOwnerAndStaleHandlesCancelNothing) {
    const auto owner = make<BaseObject>(), other = make<BaseObject>();
    // Of two delays that are due in one frame the longer runs first, so the owner is gone before
    // its x could be written.
    const DelayData first = owner->addDelay(10, [&] { owner->dispose(); });
    owner->addDelay(5, [&] { trace += 'x'; });
    other->addDelay(5, [&] { trace += 'y'; }).cancel();
    time.frame(20);
    const DelayData second = other->addDelay(5, [&] { trace += 'z'; });
    // This handle's delay has already run. Cancelling it must not touch the newer delay, even if
    // that has taken over its place.
    first.cancel();
    EXPECT_TRUE(second.pending());
    time.frame(20);
    EXPECT_EQ(trace, "z");
    EXPECT_FALSE(second.pending());
}

TEST_F(Clock, TickObjectFinishesOnceWhenNoWholeSecondRemains) {
    // Ticks come a little over a second apart. After the first, just under two seconds remain and
    // 1 is reported; after the second, less than one remains, so 0 is reported and the count
    // finishes.
    const auto counter = make<TickObject>(3);
    counter->registerXEventListener(counter, TickObject::TICK_EVENT,
                                    [&] { trace += std::to_string(counter->remaining()); });
    counter->registerXEventListener(counter, TickObject::TICK_FINISHED_EVENT, [&] { trace += '!'; });
    EXPECT_EQ(counter->remaining(), 3);
    time.run(6000);
    EXPECT_EQ(trace, "10!");
}

TEST_F(Clock, DelaysAndCountsOutlastThirtyTwoBitsOfMilliseconds) {
    // Starts about a second below the 32-bit limit, so both the count and the delay cross it. The
    // count ends after two ticks, well before the 3500 ms of the delay.
    time.advance(UINT32_MAX - 1000);
    time.frame();
    const auto counter = make<TickObject>(3);
    counter->addDelay(3500, [&] { trace += 'd'; });
    counter->registerXEventListener(counter, TickObject::TICK_FINISHED_EVENT, [&] { trace += '!'; });
    time.run(6000);
    EXPECT_EQ(trace, "!d");
}

TEST_F(Clock, WhatADisposalQueuesWaitsForTheNextPass) {
    DisposeManager& queue = DisposeManager::instance();
    const auto first = make<XEventDispatcher>(), second = make<XEventDispatcher>();
    // Disposing the first object queues the second while the queue is being worked off.
    second->registerXEventListener(first, XEventDispatcher::DISPOSE, [&] { queue.add(second); });
    queue.add(first);
    queue.update();
    EXPECT_FALSE(first->valid());
    EXPECT_TRUE(second->valid());
    queue.update();
    EXPECT_FALSE(second->valid());
}

} // namespace
} // namespace quellan::test
