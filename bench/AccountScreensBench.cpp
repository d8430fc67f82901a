#include "game/profile/ProfileManager.h"
#include "harness/app/Game.h"
#include "screens/Root.h"
#include "screens/mtx/IngameShop.h"
#include "screens/mtx/LostAndFound.h"
#include "screens/player/EditAvatar.h"
#include "screens/stats/Ranking.h"
#include "screens/stats/Statistics.h"
#include "screens/user/Options.h"
#include "screens/user/SelectColony.h"

#include <benchmark/benchmark.h>
#include <chrono>

namespace quellan::bench {

namespace {

/// Frames after which every answer has come and every row is built.
constexpr int OPENING_FRAMES = 40;

/// The slowest frame while a screen opens over the map, with its layout cached, on the null back end.
template <class Screen>
void slowestOpeningFrame(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    test::Game game({.pixels = false});
    game.playToMap();
    game.server.givePlus();
    ProfileManager::instance().updateData();
    const auto open = [&] {
        const Ref<Screen> screen = Root::addScreen(make<Screen>());
        Clock::duration slowest{};
        for (int frame = 0; frame < OPENING_FRAMES; ++frame) {
            const Clock::time_point start = Clock::now();
            game.frame();
            slowest = std::max(slowest, Clock::now() - start);
        }
        game.settle();
        screen->dispose();
        return std::chrono::duration<double>(slowest).count();
    };
    open();
    for ([[maybe_unused]] auto iteration : state) {
        state.SetIterationTime(open());
    }
}

void asOpening(benchmark::internal::Benchmark* entry) {
    entry->UseManualTime()->Iterations(10)->Unit(benchmark::kMillisecond);
}

BENCHMARK(slowestOpeningFrame<SelectColony>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<EditAvatar>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<Options>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<Ranking>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<Statistics>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<IngameShop>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<LostAndFound>)->Apply(asOpening);

} // namespace

} // namespace quellan::bench
