#include <gtest/gtest.h>

#include <utility>

#include "game/manager/SeasonEventManager.h"
#include "game/manager/StateManager.h"
#include "harness/EventLog.h"
#include "harness/FakeClock.h"
#include "harness/FakeServer.h"
#include "system/utils/Globals.h"
#include "system/utils/Utils.h"

namespace quellan::test {
namespace {

struct StateTest : testing::Test {
    FakeClock clock;
    FakeServer server;
    EventLog log;
    StateManager& state = StateManager::instance();
};

TEST_F(StateTest, AnnouncesAnEraOnlyWhenAnotherWasKnown) {
    log.watch(state, StateManager::NEW_ERA, "era");
    state.applyData({{"era", 3}});
    state.applyData({{"era", 3}});
    EXPECT_EQ(log.take(), Texts{});
    state.applyData({{"era", 4}});
    EXPECT_EQ(log.take(), Texts{"era"});
}

TEST_F(StateTest, WhoeverReadTheEraEarlyHearsOfTheRealOne) {
    log.watch(state, StateManager::NEW_ERA, "era");
    EXPECT_EQ(state.phase(), 0);
    state.applyData({{"era", 3}});
    EXPECT_EQ(log.take(), Texts{"era"});
}

TEST_F(StateTest, PlacesAnEraAndTheEndgame) {
    state.applyData({{"era", 1}, {"startTime", -1'080'000}, {"nextEra", 648'000}, {"map", "dune"}});
    EXPECT_DOUBLE_EQ(state.eraProgress(), 0.25);
    EXPECT_EQ(Globals::instance().getValue("map").toText(), "dune");

    state.applyData({{"era", 7},
                     {"startTime", -7'000'000},
                     {"nextEra", 5},
                     {"endgame", true},
                     {"balancing", {{"containerPriceFactor", 2}}}});
    clock.frame(1500);
    EXPECT_DOUBLE_EQ(state.eraProgress(), 88'000.0 / 259'200);
    EXPECT_DOUBLE_EQ(state.phaseRemaining(), 171'198.5);
    EXPECT_EQ(state.licensePriceFactor(), 2);
    EXPECT_EQ(state.pointsFactor(), 1);
}

TEST_F(StateTest, FetchesOnceWhenATickTimeHasPassed) {
    log.watch(state, StateManager::LOCATION_TICK, "location");
    log.watch(state, StateManager::SCORE_TICK, "score");
    log.watch(state, StateManager::NEW_LOCATION_TICK_TIME, "next");
    log.watch(state, StateManager::UPDATE, "update");
    server.answer("config/state", {{"era", 2}, {"nextLocationTick", 10}, {"nextScoreTick", 100}});
    state.init();
    server.settle();
    EXPECT_EQ(log.take(), (Texts{"next 10", "update"}));

    server.answer("config/state", {{"era", 2}, {"nextLocationTick", 100}, {"nextScoreTick", 10}});
    clock.frame(10'999);
    EXPECT_EQ(log.take(), Texts{});
    clock.run(5000, 1001);
    EXPECT_EQ(log.take(), (Texts{"location", "next 100", "update"}));

    server.hold("config/state");
    clock.run(15'000, 1001);
    EXPECT_EQ(log.take(), Texts{"score"});
    EXPECT_EQ(server.count("config/state"), 3);
}

TEST_F(StateTest, ABadAnswerKeepsTheStateAndAllowsTheNextFetch) {
    state.applyData({{"era", 2}, {"endgame", true}});
    for (const char* body : {R"({"error":{"code":2}})", R"({"data":null})", R"({"data":"text"})"}) {
        server.respond("config/state", {.body = body});
        state.updateData();
        server.settle();
        EXPECT_TRUE(state.phase() == 2 && state.endgame()) << body;
    }
    EXPECT_EQ(server.count("config/state"), 3);
}

TEST_F(StateTest, AFetchThatLeavesATickTimePassedIsNotRepeatedAtOnce) {
    state.applyData({{"nextLocationTick", -5}});
    state.init();
    for (const char* body : {R"({"error":{"code":2}})", R"({"data":{"nextLocationTick":-5}})"}) {
        server.respond("config/state", {.body = body});
        server.clearHistory();
        clock.run(30'000);
        EXPECT_GE(server.count("config/state"), 5) << body;
        EXPECT_LE(server.count("config/state"), 10) << body;
    }
}

TEST(Season, WinterLastsFromThe21stToThe30thOfDecember) {
    constexpr int DAY = 24 * 60 * 60;
    const std::pair<int, bool> cases[] = {{20, false}, {21, true}, {30, true}, {31, false}, {31 + 25, false}};
    for (const auto& [dayOfDecember, winter] : cases) {
        FakeClock clock; // starts on 1 January
        clock.setUtcOffset((dayOfDecember - 32) * DAY);
        Utils::update();
        EXPECT_EQ(SeasonEventManager::instance().currentEvent() == SeasonEventManager::WINTER, winter) << dayOfDecember;
        SeasonEventManager::instance().dispose();
    }
}

} // namespace
} // namespace quellan::test
