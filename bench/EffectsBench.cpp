// A frame of the whole client with every effect on, with the null GPU. It is to allocate nothing.

#include <string_view>

#include "Allocations.h"
#include "game/data/TransporterView.h"
#include "game/effects/particles/SnowParticleRenderer.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/World.h"
#include "game/world/WorldSettings.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/Transporter.h"
#include "game/world/ground/TrackHighlight.h"
#include "harness/TestGpu.h"
#include "harness/app/Game.h"
#include "system/browsergame/LocalSettings.h"

namespace quellan::test {
namespace {

constexpr int RAINY_ERA = 2;
/// Both the terrain and the zoomed-out map are drawn from here.
constexpr double DISTANCE = 40;

void switchWeatherOn() {
    ProfileManager& profile = ProfileManager::instance();
    const Value slot{{"item", SnowParticleRenderer::SNOW_ITEM}};
    profile.applyData({{"id", profile.id()}, {"equipped", Value{{"slots", Value::array({slot, slot})}}}});
    for (const std::string_view option : {LocalSettings::WEATHER, LocalSettings::GROUNDDETAIL, LocalSettings::DOF}) {
        profile.setLocalSetting(option, true);
    }
    WorldSettings::instance().overridePhase(RAINY_ERA);
}

/// Under way, it has a shadow, a trail and lights.
void sendTransporter(Game& game) {
    TransporterView& fleet = *TransporterManager::instance().ownView();
    const Value stops = Value::array({Value{{"locationId", 101}}, Value{{"locationId", 1}}});
    game.server.callAs(game.server.playerId(), "route/send",
                       {{"transporterId", fleet.firstParkingTransporter()->id()}, {"stops", stops}});
    fleet.updateAll();
    game.run(8000);
}

void effects_frame(benchmark::State& state) {
    Game game({.pixels = false});
    game.playToMap();
    Colony& home = *Colony::find(1);
    game.lookAt(home.pos(), DISTANCE);
    sendTransporter(game);

    switchWeatherOn();
    home.applyData({{"level", 30}, {"xpAdded", 1}}); // Smoke and fireworks.
    const auto route = make<TrackHighlight>(1, 101, TrackManager::ALL_TRACKS);
    game.run(500);

    const platform::GpuCounters& total = TestGpu::context().counters();
    const platform::GpuCounters before = total;
    game.frame(0);
    state.counters["draws"] = static_cast<double>(total.draws - before.draws);
    state.counters["uploads"] = static_cast<double>(total.bufferUploads - before.bufferUploads);
    // Time stands still, so that no tick sends a request.
    bench::measure(state, [&] { game.frame(0); });
}
BENCHMARK(effects_frame)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace quellan::test
