/*
 * Opens account, profile, ranking and shop screens over a running map and reports the slowest
 * frame of each opening. A benchmark hands measureOpening a factory for its screen; that function
 * starts one game, fills the long lists, and then opens and closes the screen once per iteration.
 * The figure goes to the library as manual time, so each registration has to go through asOpening.
 */
#include "game/manager/FriendManager.h"
#include "game/profile/ProfileManager.h"
#include "harness/app/Game.h"
#include "screens/Root.h"
#include "screens/mtx/IngameShop.h"
#include "screens/mtx/LostAndFound.h"
#include "screens/player/EditAvatar.h"
#include "screens/player/FriendList.h"
#include "screens/player/InviteRLFriendOverview.h"
#include "screens/player/PlayerInfo.h"
#include "screens/stats/Ranking.h"
#include "screens/stats/Statistics.h"
#include "screens/user/Login.h"
#include "screens/user/MetaList.h"
#include "screens/user/NewServer.h"
#include "screens/user/Options.h"
#include "screens/user/Register.h"
#include "screens/user/SelectColony.h"
#include "screens/user/ServerList.h"
#include "screens/user/Support.h"
#include "system/UI/XButton.h"

#include <benchmark/benchmark.h>
#include <algorithm>
#include <ctime>
#include <functional>
#include <string_view>
#include <utility>
#include <vector>

namespace quellan::bench {

namespace {

/// Frames after which every answer has come and every row is built.
constexpr int OPENING_FRAMES = 50;

// fillLists takes one neighbour per row, so the server has to offer at least this many.
constexpr int LONG_LIST = 20;

/// The stand-in has only one server and no friends for a newcomer.
void fillLists(test::Game& game) {
    Value servers;
    Value friends;
    const std::vector<int> neighbours = game.server.neighbourIds();
    for (int index = 0; index < LONG_LIST; ++index) {
        // Row 3 has a lastTimeActive of 1 and a start of -300000, row 4 has 0 and -400000, while
        // the names are all equal.
        servers.push({{"name", "Aurora"}, {"lastTimeActive", index % 2}, {"online", true}, {"started", -index * 1e5}});
        // The status alternates between 1 and 2. With too few neighbours, at() throws instead of
        // reading past the end.
        friends.push({{"playerId", neighbours.at(index)}, {"status", 1 + index % 2}, {"onServer", true}});
    }
    game.server.answer("servers", servers);
    FriendManager::instance().applyData(friends);
    game.server.givePlus();
    ProfileManager::instance().updateData();
}

/// The slowest frame while a screen opens over the map, with its layout cached, on the null back end. A tab, if
/// one is named, is chosen as soon as the screen has loaded. It is processor time, because the slowest frame by the
/// wall clock would only show what else the machine is doing.
void measureOpening(benchmark::State& state, const std::function<Ref<XScreen>(test::Game&)>& makeScreen,
                    std::string_view tab = {}) {
    test::Game game({.pixels = false});
    game.playToMap();
    fillLists(game);
    const auto open = [&] {
        // The clock starts before the screen is made, so that making and adding it count towards
        // the first frame.
        std::clock_t start = std::clock();
        const Ref<XScreen> screen = Root::addScreen(makeScreen(game));
        std::clock_t slowest = 0;
        bool tabChosen = tab.empty();
        for (int frame = 0; frame < OPENING_FRAMES; ++frame) {
            // The exchange returns the old flag and sets it, so the tab is clicked once, in the
            // first pass that finds the screen loaded. Without a tab the flag is true from the
            // start and nothing is clicked.
            if (screen->screenLoaded() && !std::exchange(tabChosen, true)) {
                screen->onButtonClick(*screen->findButton(tab));
            }
            game.frame();
            const std::clock_t end = std::clock();
            // Each frame is measured from the end of the one before, which includes the click in
            // its frame. With start at 100 and end at 130, 30 is compared and start becomes 130.
            slowest = std::max(slowest, end - std::exchange(start, end));
        }
        // Closing comes after the last reading, so it does not count, but it has to be done before
        // the next opening.
        game.settle();
        screen->dispose();
        VeskScreen::closeScreens(); // whatever it has led back to
        game.settle();
        return static_cast<double>(slowest) / CLOCKS_PER_SEC;
    };
    // This opening is not reported; it does the work that is only needed the first time.
    open();
    for ([[maybe_unused]] auto iteration : state) {
        // This is the time of a single frame, not of the whole opening.
        state.SetIterationTime(open());
    }
}

template <class Screen>
void slowestOpeningFrame(benchmark::State& state) {
    measureOpening(state, [](test::Game&) { return make<Screen>(); });
}

void slowestProfileFrame(benchmark::State& state) {
    // The id comes from the running game's server, which is why the factories are given the game.
    measureOpening(state, [](test::Game& game) { return make<PlayerInfo>(game.server.neighbourIds().front()); });
}

void slowestRankingFrame(benchmark::State& state, std::string_view tab) {
    measureOpening(
        state, [](test::Game&) { return make<Ranking>(); }, tab);
}

void asOpening(benchmark::internal::Benchmark* entry) {
    // The library uses SetIterationTime only with UseManualTime. An iteration runs 50 frames but
    // reports one, so a count chosen by the library from the reported time would take far longer
    // than it seems.
    entry->UseManualTime()->Iterations(10)->Unit(benchmark::kMillisecond);
}

BENCHMARK(slowestOpeningFrame<Login>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<ServerList>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<NewServer>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<MetaList>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<Register>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<Support>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<FriendList>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<InviteRLFriendOverview>)->Apply(asOpening);
BENCHMARK(slowestProfileFrame)->Apply(asOpening);
// The word after the function becomes part of the benchmark's name; the string is passed on as the
// tab.
BENCHMARK_CAPTURE(slowestRankingFrame, guilds, "uiBtGuildRankingTab")->Apply(asOpening);
BENCHMARK_CAPTURE(slowestRankingFrame, colonies, "uiBtColonyRankingTab")->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<SelectColony>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<EditAvatar>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<Options>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<Ranking>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<Statistics>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<IngameShop>)->Apply(asOpening);
BENCHMARK(slowestOpeningFrame<LostAndFound>)->Apply(asOpening);

} // namespace

} // namespace quellan::bench
