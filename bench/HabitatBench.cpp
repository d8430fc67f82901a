// The habitat and research modes in the whole client, with the null GPU. A steady frame is to allocate nothing, and
// changing modes is to leave nothing behind.

#include "Allocations.h"
#include "harness/app/Sites.h"

namespace quellan::test {
namespace {

void measureFrame(benchmark::State& state, Game& game) {
    comeToRest(game);
    // Time stands still, so that no tick rewrites a countdown.
    bench::measure(state, [&] { game.frame(0); });
}

void habitat_frame(benchmark::State& state) {
    Game game({.pixels = false});
    game.playToMap();
    gameModes().showHabitat(game.server.playerId());
    measureFrame(state, game);
}
BENCHMARK(habitat_frame)->Unit(benchmark::kMicrosecond);

void research_frame(benchmark::State& state) {
    Game game({.pixels = false});
    game.playToMap();
    gameModes().showResearch();
    measureFrame(state, game);
}
BENCHMARK(research_frame)->Unit(benchmark::kMicrosecond);

/// The counter "grown" is the bytes by which the heap has grown over all the rounds.
void mode_round(benchmark::State& state) {
    constexpr int WARM_UPS = 150; // Pools and tables take this long to reach their full size.
    Game game({.pixels = false});
    game.playToMap();
    const auto round = [&] {
        gameModes().showHabitat(game.server.playerId());
        game.settle();
        gameModes().showResearch();
        game.settle();
        gameModes().showMap();
        game.settle();
        game.server.clearHistory();
    };
    for (int i = 0; i < WARM_UPS; ++i) {
        round();
    }
    const double before = bench::heapBytes();
    for (auto _ : state) {
        round();
    }
    state.counters["grown"] = bench::heapBytes() - before;
}
BENCHMARK(mode_round)->Iterations(100)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace quellan::test
