/*
 * Measures moving transporters and the search for routes on a square grid of factories. Both
 * benchmarks build the same grid in a SampleEconomy, which lives in an inner scope so that it is
 * gone before shutDownObjects runs.
 */
#include <vector>

#include "Allocations.h"
#include "game/manager/ScoutManager.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Transporter.h"
#include "harness/game/SampleEconomy.h"
#include "system/utils/Utils.h"

namespace quellan::bench {
namespace {

using test::SampleEconomy;

constexpr int SIDE = 24;
constexpr double SPACING = 20;

/// A square of factories, all of them the player's, with tracks between neighbours. Returns the tracks.
std::vector<Track*> buildGrid(SampleEconomy& economy) {
    constexpr LocationType KINDS[] = {LocationType::SALT_MINE, LocationType::FOOD_FACTORY, LocationType::WATERWORKS,
                                      LocationType::FOOD_FACTORY, LocationType::FOOD_FACTORY};
    std::vector<Track*> tracks;
    for (int id = 1; id <= SIDE * SIDE; ++id) {
        // Ids start at 1 and run along the rows. Id 26 is column 1, row 1, and lies at (-220,
        // -220).
        const int column = (id - 1) % SIDE;
        const int row = (id - 1) / SIDE;
        constexpr int MIDDLE = SIDE / 2;
        economy.addFactory(id, KINDS[id % std::size(KINDS)], (column - MIDDLE) * SPACING, (row - MIDDLE) * SPACING);
        // Each factory is joined only to the ones before it, so no track is made twice and both
        // ends exist. Id 26 gets tracks to 25 and 2; the whole grid has 2 * 24 * 23 = 1104.
        if (column > 0) {
            tracks.push_back(&economy.addTrack(id - 1, id));
        }
        if (row > 0) {
            tracks.push_back(&economy.addTrack(id - SIDE, id));
        }
    }
    // The locations are registered once all the factories and tracks are there.
    for (int id = 1; id <= SIDE * SIDE; ++id) {
        TrackManager::instance().addUserLocation(id);
    }
    return tracks;
}

/// The worst case: every transporter is on screen.
void moving_transporters(benchmark::State& state) {
    constexpr int TYPES[] = {SampleEconomy::WHEELED, SampleEconomy::HOVERING, SampleEconomy::FLYING};
    {
        SampleEconomy economy;
        const std::vector<Track*> tracks = buildGrid(economy);
        for (int i = 0; i < state.range(0); ++i) {
            // Tracks are reused when there are more transporters than tracks: 4000 of them put
            // three or four on each.
            Track& track = *tracks[i % tracks.size()];
            track.onShow();
            const int from = Utils::random() < 0.5 ? track.origin() : track.destination();
            // Every trip lasts 100 in all and is already partly done. If done is 30, it started at
            // -30 and arrives at 70.
            const double done = 100 * Utils::random();
            economy.addTransporter(10000 + i, {{"typeId", TYPES[i % std::size(TYPES)]},
                                               {"from", from},
                                               {"to", track.otherEnd(from)},
                                               {"started", -done},
                                               {"arrives", 100 - done}});
        }
        measure(state, [] { EntityManager::instance().update(); });
    }
    shutDownObjects();
}
BENCHMARK(moving_transporters)->Arg(500)->Arg(2000)->Arg(4000)->Unit(benchmark::kMicrosecond);

void scout_over_a_connected_map(benchmark::State& state) {
    {
        SampleEconomy economy;
        buildGrid(economy);
        const Transporter& transporter = economy.addTransporter(10000);
        // The routes are not used, so DoNotOptimize keeps the compiler from dropping the work.
        measure(state, [&] { benchmark::DoNotOptimize(ScoutManager::instance().getBestRoutes(transporter)); });
    }
    shutDownObjects();
}
BENCHMARK(scout_over_a_connected_map)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace quellan::bench
