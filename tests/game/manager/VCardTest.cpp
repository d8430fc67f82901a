#include <gtest/gtest.h>

#include <string>

#include "game/manager/VCardManager.h"
#include "harness/EventLog.h"
#include "harness/FakeClock.h"
#include "harness/FakeServer.h"

namespace quellan::test {
namespace {

struct VCardTest : testing::Test {
    VCardTest() {
        log.watch(cards, VCardManager::PLAYER_UPDATE, "player");
        log.watch(cards, VCardManager::GUILD_UPDATE, "guild");
    }

    /// The ids of the batch that goes out next.
    std::string flush(const std::string& path) {
        server.clearHistory();
        clock.frame(301);
        return server.count(path) == 0 ? "" : server.lastParams(path)["ids"].toJson();
    }

    FakeClock clock;
    FakeServer server;
    EventLog log;
    VCardManager& cards = VCardManager::instance();
};

TEST_F(VCardTest, GathersAsksIntoOneBatchAndCachesTheAnswer) {
    server.answer("player/short", Value::array({{{"id", 5}, {"name", "Ada"}, {"onlineTime", -600}}}));
    for (int id : {5, 7, 5}) {
        EXPECT_EQ(cards.getPlayerData(id), nullptr);
        clock.frame(100);
    }
    EXPECT_EQ(server.paths(), Texts{});
    EXPECT_EQ(flush("player/short"), "[5,7,5]");
    EXPECT_EQ(cards.getPlayerData(7), nullptr);
    server.settle();
    EXPECT_EQ(log.take(), Texts{"player 5"});

    clock.frame(10'000);
    ASSERT_NE(cards.getPlayerData(5), nullptr);
    EXPECT_EQ(cards.getPlayerData(5)->name(), "Ada");
    EXPECT_EQ(cards.getPlayerData(5)->lastOnline(), -610);
    EXPECT_EQ(server.count("player/short"), 1);
}

TEST_F(VCardTest, AsksAgainForWhatWasLeftOutFailedOrReleased) {
    server.answer("player/short", Value::array({{{"id", 5}}}));
    cards.requestPlayerData({5, 7});
    flush("player/short");
    server.settle();

    server.fail("player/short", Errors::NOT_ALLOWED);
    cards.releasePlayer(5);
    for (int round = 0; round < 2; ++round) {
        cards.getPlayerData(5);
        cards.getPlayerData(7);
        EXPECT_EQ(flush("player/short"), "[5,7]");
        server.settle();
    }
}

TEST_F(VCardTest, AsksAgainForAKnownCardThatCouldNotBeRefreshed) {
    server.answer("player/short", Value::array({{{"id", 5}}}));
    cards.requestPlayerData({5});
    flush("player/short");
    server.settle();

    server.fail("player/short", Errors::NOT_ALLOWED);
    cards.requestPlayerData({5});
    flush("player/short");
    server.settle();
    EXPECT_TRUE(cards.getPlayerData(5));
    EXPECT_TRUE(cards.getPlayerData(5));
    EXPECT_EQ(flush("player/short"), "[5]");
}

TEST_F(VCardTest, GuildCallbacksWaitThroughAFailureAndRunOnce) {
    const auto note =
        VCardManager::GuildCallback::unowned([this](const Value& info) { log.note(info["name"].toText()); });
    server.fail("guild/infos", Errors::NOT_ALLOWED);
    cards.getGuildData(0, note);
    cards.getGuildData(3, note);
    EXPECT_EQ(flush("guild/infos"), "[3]");
    server.settle();

    server.answer("guild/infos", Value::array({{{"id", 3}, {"name", "Haulers"}}}));
    EXPECT_TRUE(cards.getGuildData(3, note).isAbsent());
    flush("guild/infos");
    server.settle();
    EXPECT_EQ(log.take(), (Texts{"guild 3", "Haulers", "Haulers"}));

    EXPECT_TRUE(cards.getGuildData(3, note).isObject());
    EXPECT_EQ(log.take(), Texts{"Haulers"});
    EXPECT_EQ(flush("guild/infos"), "");
}

TEST_F(VCardTest, LooksNamesUp) {
    server.answerWith("player/byname", [](const Value& params) { return params["name"] == "Ada" ? 5 : 0; });
    for (const char* name : {"Ada", "Nobody"}) {
        cards.getPlayerIdByName(name, Callback<int>::unowned([this](int id) { log.note(std::to_string(id)); }));
    }
    server.settle();
    EXPECT_EQ(log.take(), (Texts{"5", "0"}));
}

} // namespace
} // namespace quellan::test
