/*
 * Measures event dispatch, a clock frame with a delayed call, and a window that has nothing to do.
 * The first two use measure and so also report allocations, while the window paces itself in real
 * time. Each one ends with shutDownObjects, so that its objects do not carry over into the next
 * benchmark.
 */
#include <chrono>
#include <cstdlib>
#include <memory>

#include "Allocations.h"
#include "harness/FakeClock.h"
#include "platform/window/DesktopWindow.h"
#include "platform/window/FramePacer.h"
#include "system/app/Stage.h"
#include "system/clock/ClockManager.h"

namespace quellan::bench {
namespace {

constexpr EventType PING = "ping";

// One method serves both as the clock's callback and as an event listener or delayed call.
struct Counter : XEventDispatcher, IClockObject {
    void update() override { ++count; }
    int count = 0;
};

void simple_event(benchmark::State& state) {
    const auto sender = make<Counter>();
    // With an argument of 0 nobody listens, which gives the cost of the dispatch alone.
    for (int i = 0; i < state.range(0); ++i) {
        sender->registerObject(make<Counter>())->registerXEventListener(sender, PING, &Counter::update);
    }
    measure(state, [&] { sender->dispatchSimpleXEvent(PING, 1.5); });
    shutDownObjects();
}
BENCHMARK(simple_event)->Arg(0)->Arg(8);

void clock_frame_with_delay(benchmark::State& state) {
    test::FakeClock time;
    const auto counter = make<Counter>();
    ClockManager::instance().addClockObject(counter);
    measure(state, [&] {
        // The delay is added anew in every run, so the figure covers adding it as well as the
        // frame.
        counter->addDelay(0, &Counter::update);
        time.frame();
    });
    shutDownObjects();
}
BENCHMARK(clock_frame_with_delay);

/// The time is that of a frame at 60 a second; the CPU time is the part of it that is not slept.
void idle_window(benchmark::State& state) {
    // The final 0 keeps a driver that is already set in the environment.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    Stage& stage = Stage::instance();
    stage.attach(std::make_shared<platform::DesktopWindow>("Idle", 640, 480));
    platform::FramePacer pacer;
    for ([[maybe_unused]] auto frame : state) {
        stage.beginFrame();
        ClockManager::instance().frame();
        const std::chrono::duration<double, std::milli> now = std::chrono::steady_clock::now().time_since_epoch();
        // The pacer is given the time after the frame's work, so only the rest of the frame is
        // slept.
        stage.window().sleep(pacer.timeToNextFrame(now.count(), stage.frameRate()));
    }
    shutDownObjects();
}
BENCHMARK(idle_window)->UseRealTime()->Unit(benchmark::kMillisecond);

} // namespace
} // namespace quellan::bench
