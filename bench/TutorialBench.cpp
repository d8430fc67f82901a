// Every hint's condition with a fleet of 100, which is more than any scan asks. It has to stay under 0.5 ms.

#include "Allocations.h"
#include "game/data/TransporterView.h"
#include "game/manager/TransporterManager.h"
#include "harness/app/Game.h"
#include "screens/tutorial/hints/HintList.h"

namespace quellan::bench {
namespace {

void hintScan(benchmark::State& state) {
    constexpr int FLEET_SIZE = 100;
    test::Game game({.pixels = false});
    game.playToMap();
    for (int i = 1; i < FLEET_SIZE; ++i) {
        game.server.addTransporter();
    }
    TransporterManager::instance().view()->updateAll();
    game.run(1000);
    measure(state, [] {
        for (BaseHint* hint : HintList::instance().list()) {
            benchmark::DoNotOptimize(hint->check());
        }
    });
}
BENCHMARK(hintScan)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace quellan::bench
