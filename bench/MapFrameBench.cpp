// A frame of the whole client on the map, with the null GPU. While nothing changes it is to allocate nothing.

#include "Allocations.h"
#include "game/profile/ProfileManager.h"
#include "game/world/World.h"
#include "game/world/WorldSettings.h"
#include "harness/app/Game.h"
#include "system/browsergame/LocalSettings.h"

namespace quellan::test {
namespace {

/// The argument is the camera's distance.
void map_frame(benchmark::State& state) {
    constexpr int RAINY_ERA = 2;
    Game game({.pixels = false});
    game.playToMap();
    ProfileManager::instance().setLocalSetting(LocalSettings::WEATHER, true);
    ProfileManager::instance().setLocalSetting(LocalSettings::GROUNDDETAIL, true);
    WorldSettings::instance().overridePhase(RAINY_ERA);
    game.lookAt(World::instance().cameraController().target(), static_cast<double>(state.range(0)));
    game.run(3000);
    // Time stands still, so that no tick sends a request.
    bench::measure(state, [&] { game.frame(0); });
}
BENCHMARK(map_frame)->Arg(17)->Arg(40)->Arg(85)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace quellan::test
