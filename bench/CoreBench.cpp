#include "Allocations.h"
#include "harness/FakeClock.h"
#include "system/clock/ClockManager.h"

namespace quellan::bench {
namespace {

constexpr EventType PING = "ping";

struct Counter : XEventDispatcher, IClockObject {
    void update() override { ++count; }
    int count = 0;
};

void simple_event(benchmark::State& state) {
    const auto sender = make<Counter>();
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
        counter->addDelay(0, &Counter::update);
        time.frame();
    });
    shutDownObjects();
}
BENCHMARK(clock_frame_with_delay);

} // namespace
} // namespace quellan::bench
