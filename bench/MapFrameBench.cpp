// A frame of the whole client on the map, with the null GPU. The time is the client's, without the stand-in's.

#include <cstddef>
#include <cstdint>

#include "Allocations.h"
#include "BusyGame.h"
#include "game/world/World.h"
#include "harness/EventCounter.h"
#include "system/clock/ClockManager.h"

namespace quellan::bench {
namespace {

constexpr int FRAMES = 2000;
/// By then all that comes and goes has been drawn once.
constexpr std::uint32_t WARM_UP_MS = 40'000;
/// So slow that no transporter ends its leg during a benchmark, and with nobody else for the stand-in to move.
const standin::Options SLOW_MOTION{.neighbours = 0, .speed = 0.01};

/// Every frame is timed. "allocs" is for the steady ones: all but that of each second in which the clock ticks and
/// texts count down, and those in which the client talks to the server.
void measureFrames(benchmark::State& state, BusyGame& game) {
    game.client.run(WARM_UP_MS, 100);
    const test::EventCounter ticks(ClockManager::instance(), ClockManager::TICK_EVENT);
    const auto disturbances = [&] { return ticks.count() + game.server.traffic(); };
    double steadyFrames = 0;
    double allocations = 0;
    for (auto _ : state) {
        const auto disturbancesBefore = disturbances();
        const std::size_t before = allocationCount();
        state.SetIterationTime(secondsFor(game, [&] { game.frame(); }));
        if (disturbances() == disturbancesBefore) {
            allocations += static_cast<double>(allocationCount() - before);
            ++steadyFrames;
        }
    }
    state.counters["allocs"] = allocations / steadyFrames;
    state.counters["steady"] = steadyFrames / FRAMES;
    state.counters["moving"] = BusyGame::movingInView();
}

void asFrames(benchmark::internal::Benchmark* benchmark) {
    benchmark->Iterations(FRAMES)->UseManualTime()->Unit(benchmark::kMicrosecond);
}

/// The argument is the size of the fleet.
void map_frame(benchmark::State& state) {
    BusyGame game(static_cast<int>(state.range(0)), SLOW_MOTION);
    measureFrames(state, game);
}
BENCHMARK(map_frame)->Arg(20)->Arg(200)->Arg(2000)->Apply(asFrames);

/// The argument is the camera's distance: where the terrain fades, and over the zoomed-out map.
void map_frame_from_afar(benchmark::State& state) {
    BusyGame game(200, SLOW_MOTION);
    game.lookAt(World::instance().cameraController().target(), static_cast<double>(state.range(0)));
    measureFrames(state, game);
}
BENCHMARK(map_frame_from_afar)->Arg(40)->Arg(85)->Apply(asFrames);

/// At the true pace, where legs end, goods are loaded and deliveries are paid all the time.
void map_frame_with_deliveries(benchmark::State& state) {
    BusyGame game(static_cast<int>(state.range(0)));
    game.client.run(WARM_UP_MS, 100);
    for (auto _ : state) {
        state.SetIterationTime(secondsFor(game, [&] { game.frame(); }));
    }
}
BENCHMARK(map_frame_with_deliveries)->Arg(20)->Arg(200)->Arg(2000)->Apply(asFrames);

} // namespace
} // namespace quellan::bench
