// From the launch to an hour of play, with the null GPU. Times are the processor's, and without the stand-in's.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <algorithm>
#include <cstdint>
#include <optional>

#include "Allocations.h"
#include "BusyGame.h"
#include "game/world/entities/Location.h"
#include "harness/ProcessorTimer.h"
#include "harness/app/Home.h"
#include "screens/VeskScreen.h"
#include "system/basic/ObjectHeap.h"

namespace quellan::bench {
namespace {

using test::HOME;
using test::UIDriver;

double heapMegabytes() {
    return heapBytes() / MEGABYTE;
}

/// Of the whole process, and so with the stand-in's.
double residentMegabytes() {
    malloc_trim(0);
    return residentBytes() / MEGABYTE;
}

void launch_to_login(benchmark::State& state) {
    for (auto _ : state) {
        test::StandinLink server;
        std::optional<test::Client> client;
        double seconds = 0;
        {
            const test::ProcessorTimer timer(seconds);
            if (!client.emplace().runUntil([] { return UIDriver::shown("uiBtPlay") != nullptr; })) {
                state.SkipWithError("The login screen did not come");
            }
        }
        state.SetIterationTime(seconds - server.busySeconds());
    }
}
BENCHMARK(launch_to_login)->Iterations(5)->UseManualTime()->Unit(benchmark::kMillisecond);

void login_to_map(benchmark::State& state) {
    for (auto _ : state) {
        test::Game game({.pixels = false});
        game.server.addPlayer("Augusta");
        game.type(game.waitForElement("uiName"), "Augusta");
        game.type("uiPassword", test::StandinLink::PASSWORD);
        double seconds = game.server.busySeconds();
        {
            const test::ProcessorTimer timer(seconds);
            game.tap("uiBtOk");
            game.waitForElement("uiTxtServerName");
            game.tap("uiBtOk");
            game.waitForElement("uiListTransporter");
        }
        state.SetIterationTime(seconds - game.server.busySeconds());
    }
}
BENCHMARK(login_to_map)->Iterations(5)->UseManualTime()->Unit(benchmark::kMillisecond);

void memory_on_map(benchmark::State& state) {
    for (auto _ : state) {
        const BusyGame game(200);
        state.counters["heap_MB"] = heapMegabytes();
        state.counters["resident_MB"] = residentMegabytes();
    }
}
BENCHMARK(memory_on_map)->Iterations(1)->Unit(benchmark::kMillisecond);

void letPass(BusyGame& game, std::uint32_t seconds) {
    game.client.run(seconds * 1000, 100);
}

/// Visits every mode, the main screens and another colony, and ends where it began.
void playFiveMinutes(BusyGame& game) {
    const std::int64_t start = game.client.clock().milliseconds();
    const auto stayAWhile = [&] {
        letPass(game, 10);
        VeskScreen::closeScreens();
        letPass(game, 2);
    };
    for (const char* button : {"uiBtOpenHabitat", "uiBtResearchMode", "uiImgResearchMenu/uiBtClose"}) {
        game.tap(button);
        letPass(game, 10);
    }
    for (const char* button :
         {"uiBtShop", "uiBtLostAndFound", "uiBtPlayerRanking", "uiBtChatButton", "uiBtRssButton", "uiBtRssButton"}) {
        game.tap(button);
        stayAWhile();
    }
    for (const int location : {2, 201, 101, HOME}) {
        game.lookAt(Location::find(location)->pos());
        Location::find(location)->openSelector();
        stayAWhile();
    }
    test::firstTransporter().openSelector();
    stayAWhile();
    for (const double distance : {85, 17}) {
        game.lookAt(Location::find(HOME)->pos(), distance);
        stayAWhile();
    }
    game.client.run(start + 300'000 - game.client.clock().milliseconds(), 100);
    game.server.clearHistory();
}

/// Both figures swing with the deliveries that are being shown, so each is the least of a quarter of an hour.
struct Footprint {
    double megabytes = INFINITE;
    double objects = INFINITE;

    static Footprint ofAQuarterHour(BusyGame& game) {
        Footprint least;
        for (int round = 0; round < 3; ++round) {
            playFiveMinutes(game);
            least = {std::min(least.megabytes, heapMegabytes()),
                     std::min(least.objects, static_cast<double>(liveObjectCount()))};
        }
        return least;
    }
};

void hour_of_play(benchmark::State& state) {
    for (auto _ : state) {
        // Each player whom a climb in the ranking brings into view leaves a card and a pooled row behind, once. So
        // few are all in view from the start.
        BusyGame game(20, {.neighbours = 2});
        Footprint::ofAQuarterHour(game); // Fills the caches.
        const Footprint before = Footprint::ofAQuarterHour(game);
        Footprint after;
        for (int quarter = 0; quarter < 4; ++quarter) {
            after = Footprint::ofAQuarterHour(game);
        }
        state.counters["heap_MB"] = after.megabytes;
        state.counters["heap_growth_MB"] = after.megabytes - before.megabytes;
        state.counters["objects"] = after.objects;
        state.counters["object_growth"] = after.objects - before.objects;
    }
}
BENCHMARK(hour_of_play)->Iterations(1)->Unit(benchmark::kSecond);

} // namespace
} // namespace quellan::bench
