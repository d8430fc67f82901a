// The map's markers and the fleet list on the null back end. Following the camera must allocate nothing, and a list
// of a hundred transporters must open and sort within a frame.

#include <cstddef>

#include "Allocations.h"
#include "game/world/renderer/WorldRenderer.h"
#include "harness/app/Game.h"
#include "harness/app/Home.h"
#include "screens/map/UIMapContainer.h"
#include "screens/overlay/Gameoverlay.h"
#include "screens/overlay/RightBlock.h"
#include "screens/transporter/TransporterContainer.h"
#include "system/UI/XList.h"
#include "system/UI/XUIManager.h"
#include "system/math/Camera3D.h"

namespace quellan::bench {
namespace {

constexpr int FLEET_SIZE = 100;

void markersFollowTheCamera(benchmark::State& state) {
    test::Game game({.pixels = false});
    game.playToMap();
    const V3D home = Colony::find(test::HOME)->pos();
    game.lookAt(home, 35);
    game.run(2000);
    UIMapContainer& markers = UIMapContainer::instance();
    const auto camera = WorldRenderer::instance().rendererCamera();
    int frame = 0;
    measure(state, [&] {
        camera->pos.x += ++frame % 2 ? 0.1 : -0.1;
        markers.update();
        XUIManager::instance().setupRenderer();
        markers.draw();
    });
    state.counters["markers"] = markers.numChildren();
}
BENCHMARK(markersFollowTheCamera)->Unit(benchmark::kMicrosecond);

struct LargeFleet : test::Game {
    LargeFleet() : Game({.pixels = false}) {
        playToMap();
        for (int count = 1; count < FLEET_SIZE; ++count) {
            server.addTransporter(1 + count % 4);
        }
        TransporterManager::instance().updateAll();
        run(1000);
    }
};

/// All the frames from the tap to the drawn list, and the disposal of the list before it.
void openFleetList(benchmark::State& state) {
    LargeFleet game;
    RightBlock& block = *Gameoverlay::instance().rightBlock();
    measure(state, [&] {
        block.setListState(RightBlock::LIST_STATE_NONE);
        block.setListState(RightBlock::LIST_STATE_TRANSPORTER);
        while (!block.findList("uiListTransporter")) {
            game.frame();
        }
    });
}
BENCHMARK(openFleetList)->Unit(benchmark::kMillisecond);

void sortFleetList(benchmark::State& state) {
    LargeFleet game;
    XList& list = *Gameoverlay::instance().findList("uiListTransporter");
    std::size_t turn = 0;
    measure(state, [&] {
        list.sort(TransporterContainer::SORT_TAGS[++turn % TransporterContainer::SORT_TAGS.size()]);
        game.frame();
    });
}
BENCHMARK(sortFleetList)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace quellan::bench
