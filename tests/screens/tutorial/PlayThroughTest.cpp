// Plays every tutorial against the stand-in, by tapping where its marker points.

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <functional>
#include <map>
#include <ostream>
#include <string>
#include <vector>

#include "GuidedGame.h"
#include "game/controller/CameraController.h"
#include "game/world/World.h"
#include "harness/LayoutCheck.h"
#include "screens/GameModes.h"
#include "screens/Help.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/tutorial/BaseTutorial.h"
#include "screens/tutorial/TutorialFinished.h"
#include "screens/tutorial/TutorialMarker.h"
#include "screens/tutorial/TutorialScreen.h"

namespace quellan::test {
namespace {

using enum Tutorial;

/// What the server holds of the player.
struct Holdings {
    // Copies the player and the transporters out of the realm, so that a snapshot keeps its values
    // while the server goes on changing its own.
    explicit Holdings(StandinLink& server) : player(server.realm().player(server.playerId())) {
        for (const standin::Transporter* transporter : server.realm().fleetOf(player)) {
            fleet.push_back(*transporter);
        }
        for (const auto& [id, location] : server.realm().locations) {
            hasInvested |= location.investments.contains(player.id);
        }
    }
    const standin::Building& building(BuildingType type) const { return player.buildings.at(enumValue(type)); }

    standin::Player player;
    std::vector<standin::Transporter> fleet;
    bool hasInvested = false;
};

using Goal = std::function<bool(const Holdings& before, const Holdings& after)>;

struct Lesson {
    // Becomes the suffix of the test's name, where gtest wants letters, digits or underscores and
    // no duplicates. It also names the pictures, and its length picks the language: Lottery has 7
    // letters and is played in German, Hangar has 6 and is played in English.
    std::string name;
    Tutorial hint;
    /// The steps that the marker shows, in order.
    std::vector<int> steps;
    Goal achieved;
    /// Brings about the hint's condition, and the scene that the player starts from.
    std::function<void(GuidedGame&)> prepare = [](GuidedGame&) {};
};

// gtest finds this by argument-dependent lookup, so it has to stay in Lesson's namespace.
// PrintToStringParamName makes the test's name from its output.
void PrintTo(const Lesson& lesson, std::ostream* out) {
    *out << lesson.name;
}

// It is enough that the construction has begun, but it must still be running when the goal is
// checked.
Goal builds(BuildingType type) {
    return [type](auto&, auto& after) { return after.building(type).underConstruction; };
}

/// With a full load of each good on the way.
Goal drives(std::size_t goods) {
    return [goods](auto&, auto& after) {
        const standin::Transporter& first = after.fleet.front();
        // Compares the server's load with the client's capacity. The number of goods is checked as
        // well, because an empty hold would pass all_of and a surplus good would go unnoticed.
        const auto fills = [&](const auto& held) { return held.second == GuidedGame::firstTransporter().capacity(); };
        return !first.isParked() && first.containers.size() == goods && std::ranges::all_of(first.containers, fills);
    };
}

// Strictly less, so the player needs some of it when the first snapshot is taken: with the one
// ticket from the preparation, 0 < 1 holds afterwards.
Goal spends(standin::Resource resource) {
    return [resource](auto& before, auto& after) {
        return after.player.amount(resource) < before.player.amount(resource);
    };
}

// Keeps the bare pointer, so the path must outlive the goal, as a string literal does.
Goal shows(const char* path) {
    return [path](auto&, auto&) { return UIDriver::shown(path) != nullptr; };
}

template <class Screen>
bool opens(const Holdings&, const Holdings&) {
    return XScreen::isScreenOpen<Screen>();
}

// A zero counts as an empty slot, so one zero fewer means that a slot was filled, whichever it
// was.
bool getsPlugin(const Holdings& before, const Holdings& after) {
    return std::ranges::count(after.player.inventory, 0) < std::ranges::count(before.player.inventory, 0);
}

// Leaves out the height and lets the camera stop a little off: 0.6 in both x and z is a distance
// of about 0.85 and passes, 0.8 in both is about 1.13 and fails.
bool looksAtHome(const Holdings&, const Holdings& after) {
    const V3D offset = World::instance().cameraController().target() - Location::find(after.player.homeColony)->pos();
    return std::hypot(offset.x, offset.z) < 1;
}

// For lessons that start away from the map. In two of them the marker then needs an extra step 0
// to lead the player back.
void enterResearch(GuidedGame& game) {
    game.enter("uiBtResearchMode");
}

void makeRoomInHangar(GuidedGame& game) {
    game.upgrade(BuildingType::STORAGE);
    game.skipAnHour();
}

void takeTheYardsSite(GuidedGame& game) {
    game.setMoney(50'000);
    game.server.callAs(game.server.playerId(), "building/create",
                       {{"buildingType", BuildingType::REFINERY}, {"hotspot", 8}});
    game.skipAnHour();
}

void visitANeighbour(GuidedGame& game) {
    gameModes().showHabitat(game.server.neighbourIds().front());
    game.run(1000);
}

// Each row becomes a test of its own. The steps are the tutorial's own numbers, which can start
// above 1 and need not rise, as 2, 3, 5, 4, 6 in FirstRoute.
const std::vector<Lesson> LESSONS{
    {"Lottery",
     FREE_LOTTERY,
     {1, 2},
     spends(standin::Resource::TICKETS),
     [](auto& game) { game.setResource(PlayerResourceType::LOTTERY_TICKETS, 1); }},
    {"LotteryFromResearch",
     FREE_LOTTERY,
     {0, 1, 2},
     spends(standin::Resource::TICKETS),
     [](auto& game) {
         game.setResource(PlayerResourceType::LOTTERY_TICKETS, 1);
         enterResearch(game);
     }},
    {"BankFromResearch", UPGRADE_BANK, {1, 2, 3, 4}, builds(BuildingType::BANK), enterResearch},
    {"MoneyLimit", EXCEED_MONEY_LIMIT, {2, 3, 4}, builds(BuildingType::BANK), [](auto& game) { game.setMoney(1e6); }},
    {"Hangar", UPGRADE_HANGAR, {2, 3, 4}, builds(BuildingType::STORAGE)},
    {"HangarFromANeighbours", UPGRADE_HANGAR, {0, 2, 3, 4}, builds(BuildingType::STORAGE), visitANeighbour},
    {"ComCentre", UPGRADE_COM_CENTER, {2, 3, 4}, builds(BuildingType::COM)},
    {"Interval",
     CHANGE_PRODUCTION_INTERVALL,
     {2, 3, 4, 5},
     [](auto&, auto& after) { return after.building(BuildingType::POWERHOUSE).interval == 2; }},
    {"Yard", BUILD_YARD, {2, 3, 4}, builds(BuildingType::CONSTRUCTIONYARD)},
    {"YardWithItsSiteTaken", BUILD_YARD, {2, 3, 4}, builds(BuildingType::CONSTRUCTIONYARD), takeTheYardsSite},
    {"Refinery", BUILD_REFINERY, {2, 3, 4}, builds(BuildingType::REFINERY)},
    {"Collect",
     COLLECT_PRODUCTION,
     {2, 3},
     [](auto& before, auto& after) {
         // Collecting starts the next run, which ends later than the one that ran out during the
         // skipped hour.
         return after.building(BuildingType::POWERHOUSE).productionEnd >
                before.building(BuildingType::POWERHOUSE).productionEnd;
     },
     &GuidedGame::skipAnHour},
    {"Research",
     AVAILABLE_RESEARCH_POINTS,
     {1, 2},
     [](auto& before, auto& after) { return after.player.techs != before.player.techs; },
     [](auto& game) { game.setResource(PlayerResourceType::RESEARCH, 10); }},
    {"BuyPlugin", BUY_PLUGIN, {1, 2}, getsPlugin, &GuidedGame::dropPlugin},
    {"PlusAccount",
     FREE_SETTLER_ACCOUNT,
     {1, 2},
     [](auto& before, auto& after) { return after.player.plusEnd > before.player.plusEnd; }},
    {"PlusAccountFromResearch",
     FREE_SETTLER_ACCOUNT,
     {0, 1, 2},
     [](auto& before, auto& after) { return after.player.plusEnd > before.player.plusEnd; },
     enterResearch},
    {"StarterPackage",
     STARTER_PACKAGE,
     {1},
     shows("package10000"),
     [](auto& game) { game.setResource(PlayerResourceType::POINTS, 1000); }},
    {"BuyTransporter",
     FREE_TRANSPORTER_SLOT,
     {3, 4, 5},
     [](auto&, auto& after) { return after.fleet.size() == 2; },
     makeRoomInHangar},
    {"QuickSend", TRANSPORTER_WIDTHOUT_SHEDULE, {3, 4, 5, 6}, drives(1)},
    {"QuickSendShortOfLicences",
     TRANSPORTER_WIDTHOUT_SHEDULE,
     {3, 4, 5, 6, 7},
     drives(1),
     &GuidedGame::sellFoodLicences},
    {"FirstRoute",
     TRANSPORTER_WIDTHOUT_SHEDULE,
     {2, 3, 5, 4, 6},
     drives(1),
     [](auto& game) { game.setSolved(MINI_SCHEDULE, 2); }},
    {"ChainFromParking", DELIVERY_CHAIN, {2, 4, 5, 6, 7, 8, 9}, drives(2)},
    {"ChainFromRoute",
     DELIVERY_CHAIN,
     {2, 3, 4, 5, 6, 7, 8, 9},
     drives(2),
     [](auto& game) { game.sendFirstTransporter(); }},
    {"LowLoad",
     LOW_TRANSPORTER_LOAD,
     {2, 4, 3},
     drives(1),
     [](auto& game) {
         // Selling comes first, so that the transporter leaves with too few licences for a full
         // load, which is what the hint looks for.
         game.sellFoodLicences();
         game.sendFirstTransporter();
     }},
    {"LowLoadWithMoneyForOnce",
     LOW_TRANSPORTER_LOAD,
     {2, 4, 3},
     drives(1),
     [](auto& game) {
         game.sellFoodLicences();
         game.sendFirstTransporter();
         game.setMoney(1100);
     }},
    {"Repair",
     BAD_CONDITION,
     {1, 2, 3},
     [](auto&, auto& after) { return after.fleet.front().condition == 1; },
     [](auto& game) {
         game.wearOutFirstTransporter(0.5); // Exactly at the warning.
         game.enter("uiBtTransporterList");
     }},
    {"FitPlugin",
     UNUSED_TRANSPORTER_ITEM,
     {2, 3, 4, 5},
     [](auto&, auto& after) { return after.fleet.front().plugin != 0; }},
    {"Connect",
     CONNECT_RANDOM_LOCATION,
     {3, 4},
     [](auto& before, auto& after) { return after.player.network.size() > before.player.network.size(); }},
    {"Invest",
     INVEST,
     {3, 4, 5},
     [](auto&, auto& after) { return after.hasInvested; },
     [](auto& game) {
         // Has to come before crowdTheFactory(), which takes the factory from the first
         // transporter's first stop.
         game.sendFirstTransporter();
         game.crowdTheFactory();
     }},
    {"HelpFromHabitat", CLICK_HELP_FOR_HELP, {1, 3, 4}, opens<Help>, [](auto& game) { game.enter("uiBtOpenHabitat"); }},
    {"MiniMap", USE_MAP, {1, 2, 3}, looksAtHome},
    {"Ranking", RANKING, {1, 2, 3}, shows("uiList/uiBtColony")},
    {"Register", REGISTER, {1}, [](auto&, auto& after) { return after.player.name == "Marlene"; }},
};

/// What the server refuses the first time. That must earn no praise, and the marker leads there again.
const std::map<Tutorial, std::string> REFUSED{
    {FREE_LOTTERY, "lottery/play"},
    {UPGRADE_BANK, "building/upgrade"},
    {UPGRADE_HANGAR, "building/upgrade"},
    {UPGRADE_COM_CENTER, "building/upgrade"},
    {CHANGE_PRODUCTION_INTERVALL, "building/production/change"},
    {BUILD_YARD, "building/create"},
    {COLLECT_PRODUCTION, "building/production/collect"},
    {AVAILABLE_RESEARCH_POINTS, "player/research"},
    {BUY_PLUGIN, "shop/buy"},
    {FREE_TRANSPORTER_SLOT, "player/buy/transporter"},
    {TRANSPORTER_WIDTHOUT_SHEDULE, "route/send"},
    {DELIVERY_CHAIN, "route/send"},
    {BAD_CONDITION, "transporter/repair"},
    {UNUSED_TRANSPORTER_ITEM, "transporter/item"},
    {INVEST, "location/invest"},
};

class PlayThrough : public testing::TestWithParam<Lesson>, public GuidedGame {
protected:
    // Ends the loop when the marker leads in circles, and the checks after it then fail. The
    // longest lesson has 8 steps, which leaves room for questions and repeats.
    static constexpr int MAX_MOVES = 30;

    /// Alternates by test, so that both languages are played.
    PlayThrough() : GuidedGame({.language = GetParam().name.size() % 2 ? "de-DE" : "en-US"}) {}

    // Does at most one thing, in this order: answers a question, taps where the marker points, or
    // fills in the registration. Otherwise it just lets time pass. Taps at the marker are the ones
    // recorded, so an answered question adds no step.
    void makeMove() {
        const auto* tutorial = as<BaseTutorial>(TutorialManager::instance().current());
        TutorialMarker* marker = XScreen::openScreen<TutorialMarker>();
        PopUp* question = XScreen::openScreen<PopUp>();
        if (question && question->find("uiBtOk")) {
            tap(question->find("uiBtOk"));
        } else if (marker && marker->visible()) {
            // Noted before the tap, which may take the tutorial on to its next step. The first
            // picture gets number 1.
            mSteps.push_back(tutorial->step());
            savePng(fmt::format("tutorial-{}-{}", GetParam().name, mSteps.size()));
            EXPECT_EQ(layoutProblems(*marker), std::vector<std::string>{});
            // Taps where the ring is drawn and not the target itself, so that a misplaced marker
            // makes the lesson fail.
            tapAt(drawnBox(*marker->find("uiTutRing1")).centre());
        } else if (shown("uiRegisterBlock")) {
            type("uiInputUserName", "Marlene");
            type("uiInputEmail", "marlene@example.org");
            type("uiInputPassword", "correct horse");
            tap("uiBtRegisterAvatar");
        }
        // The cameras take a while to get there.
        for (int i = 0; i < 40; ++i) {
            frame(50);
        }
        settle();
    }

    std::vector<int> mSteps;
};

TEST_P(PlayThrough, TheMarkerLeadsToTheEnd) {
    skipWelcome();
    GetParam().prepare(*this);
    // Set after the preparation, which needs no slow answers. The waits of 3000 further down are
    // longer than this.
    server.setLatency(2500);
    // Taken after the preparation, so that what was changed there does not pass for the lesson's
    // success.
    const Holdings before(server);
    BaseHint& suggestion = hint(GetParam().hint);
    ASSERT_TRUE(suggestion.check());
    Root::addScreen(make<TutorialScreen>(suggestion));
    tap(waitForElement("uiBtHowTo"));
    // Asked of the manager, because the hint may start another tutorial:
    // TRANSPORTER_WIDTHOUT_SHEDULE leads to MINI_SCHEDULE until that has been solved twice.
    const Tutorial id = TutorialManager::instance().currentId();
    run(1500);

    const auto refused = REFUSED.find(id);
    const bool refuses = refused != REFUSED.end();
    if (refuses) {
        // Drops the calls made in the preparation, so that a count of 1 below means the lesson's
        // own first try.
        server.clearHistory();
        server.fail(refused->second, Errors::NOT_ALLOWED);
    }
    for (int move = 0; move < MAX_MOVES && !XScreen::isScreenOpen<TutorialFinished>(); ++move) {
        makeMove();
        if (refuses && server.count(refused->second) == 1) {
            // Lets the refusal arrive, so that the lesson has to cope with it, before the next try
            // is let through.
            run(3000);
            server.forget(refused->second);
        }
    }
    savePng(fmt::format("tutorial-{}-end", GetParam().name));
    const std::vector<int>& steps = GetParam().steps;
    // Has to stop the test, since resize() would pad a shorter list with zeros and back() needs at
    // least one entry.
    ASSERT_GE(mSteps.size(), steps.size());
    // A refusal must cost extra steps, and without one there may be none. If Hangar shows 2, 3, 4
    // and then 4 again, that is 4 entries against 3, the last one is 4, and the first three match.
    EXPECT_EQ(mSteps.size() > steps.size(), refuses);
    EXPECT_EQ(mSteps.back(), steps.back());
    mSteps.resize(steps.size());
    EXPECT_EQ(mSteps, steps);
    ASSERT_EQ(TutorialManager::instance().getTutorialCount(id), 1);

    if (XScreen::isScreenOpen<PopUp>()) {
        tap("uiBtOk");
    }
    run(3000); // A list may be on its way.
    // Checked before the congratulations are closed, so that goals about the screen see what the
    // lesson left there.
    EXPECT_TRUE(GetParam().achieved(before, Holdings(server)));
    while (XScreen::isScreenOpen<TutorialFinished>()) {
        tap("uiBtFinish");
        settle();
    }
    EXPECT_EQ(TutorialManager::instance().current(), nullptr);
    EXPECT_FALSE(XScreen::isScreenOpen<TutorialMarker>());
}

INSTANTIATE_TEST_SUITE_P(Tutorials, PlayThrough, testing::ValuesIn(LESSONS), testing::PrintToStringParamName());

} // namespace
} // namespace quellan::test
