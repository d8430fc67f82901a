// The idle overlay on the null back end. It must allocate nothing.

#include "Allocations.h"
#include "harness/app/Game.h"
#include "screens/overlay/Gameoverlay.h"
#include "screens/overlay/RightBlock.h"
#include "system/UI/XUIManager.h"

namespace quellan::bench {
namespace {

// Both cases share this set-up and differ only in the list state they open.
void overlayFrame(benchmark::State& state, RightBlock::ListState list) {
    test::Game game({.pixels = false});
    game.playToMap();
    Gameoverlay& overlay = Gameoverlay::instance();
    overlay.rightBlock()->setListState(list);
    // The state change gets its own running time first, so that what it sets off stays out of the
    // measured frames.
    game.run(1000);
    measure(state, [&] {
        overlay.update();
        // Comes between update and draw in the measured step, so its cost counts too.
        XUIManager::instance().setupRenderer();
        overlay.draw();
    });
}
BENCHMARK_CAPTURE(overlayFrame, closed, RightBlock::LIST_STATE_NONE)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(overlayFrame, radar, RightBlock::LIST_STATE_MAP)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace quellan::bench
