/*
 * Tests the event channel from login to dispatch: it connects, logs in, pings, reconnects after a
 * loss and turns numbered messages into named events or calls on the managers. One test speaks to
 * a real socket on the loopback, the others to a fake server whose replies to frames can be
 * swallowed or replaced. The channel is a shared instance, and its events are noted as short texts
 * that a test takes out in order. Several tests also check when copies of server data are fetched
 * again because pushed news may have been missed.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstddef>
#include <string>
#include <utility>

#include "game/manager/ServerEventManager.h"
#include "game/manager/SessionControl.h"
#include "game/manager/StateManager.h"
#include "game/profile/BonusManager.h"
#include "game/profile/ProfileManager.h"
#include "harness/EventLog.h"
#include "harness/FakeClock.h"
#include "harness/FakeServer.h"
#include "harness/LoopbackServer.h"
#include "harness/Warnings.h"
#include "support/Text.h"
#include "system/network/CopyKeeper.h"
#include "system/network/ServerManager.h"
#include "system/network/WebsocketManager.h"
#include "system/utils/Globals.h"
#include "system/utils/Utils.h"

namespace quellan::test {
namespace {

using Kind = platform::WebSocketReport::Kind;

struct EventChannelTest : testing::Test {
    EventChannelTest() {
        log.watch(channel, ServerEventManager::LOGGED_IN, "in");
        log.watch(channel, ServerEventManager::DISCONNECTED, "out");
        log.watch(channel, ServerEventManager::PING, "ping");
        log.watch(channel, ServerEventManager::PING_TIMEOUT, "timeout");
    }

    // Brings the channel to a finished login, then empties the server's history and the log, so
    // that a test counts only what it causes itself.
    void open() {
        channel.startTask();
        server.settle();
        server.clearHistory();
        log.take();
    }

    // Runs frames of 1001 ms, just over the second that has to pass before the channel acts, so
    // each frame is one tick.
    void ticks(int count) { clock.run(count * 1001, 1001); }

    FakeClock clock;
    FakeServer server;
    EventLog log;
    ServerEventManager& channel = ServerEventManager::instance();
};

TEST(EventChannelOnTheWire, LogsInWithTheSessionToken) {
    std::string handshake;
    std::string login;
    LoopbackServer loopback([&](Connection& client) {
        client.write(client.readHandshake(&handshake));
        login = client.readFrame();
        // The byte 0x81 starts an unmasked server frame that is complete and holds text.
        client.write(Connection::frame(0x81, R"({"ev":1,"data":true})"));
        // Keeps the connection open after the login until the client sends something or leaves.
        client.readFrame();
    });
    ServerManager::instance().setToken("t0k");
    Globals::instance().setValue("socketAdress", loopback.url("ws") + "/ws");

    ServerEventManager::instance().startTask();
    EXPECT_TRUE(pollUntil(Network::instance().transport(), [] { return ServerEventManager::instance().connected(); }));
    // The channel goes before the server stops, since the script above is still waiting for it.
    // The strings are compared last, once the script has finished writing them.
    ServerEventManager::instance().dispose();
    loopback.stop();

    EXPECT_TRUE(contains(handshake, "\r\nOrigin: *\r\nSec-WebSocket-Protocol: pallix-protocol\r\n")) << handshake;
    EXPECT_EQ(login,
              "\x81"
              R"({"ev":1,"data":{"token":"t0k"}})");
}

TEST_F(EventChannelTest, FinishesAsATaskAndKeepsReconnecting) {
    log.watch(channel, Task::FINISHED_EVENT, "finished");
    log.watch(WebsocketManager::instance(), WebsocketManager::CONNECTION_ERROR, "error");
    server.refuseSockets(true);
    channel.startTask();
    server.settle();
    // The task finishes although no connection came about, so a loading game is not held up by it.
    EXPECT_EQ(log.take(), (Texts{"error", "out", "finished"}));

    server.refuseSockets(false);
    // At exactly 1000 ms the next attempt is not yet due. One more millisecond brings it.
    clock.frame(1000);
    server.settle();
    EXPECT_FALSE(server.socketOpen());
    clock.frame(1);
    server.settle();
    EXPECT_EQ(log.take(), (Texts{"finished", "in"}));

    server.dropSocket();
    server.settle();
    EXPECT_FALSE(channel.connected());
    ticks(1);
    server.settle();
    EXPECT_TRUE(channel.connected());
    // One list is fetched for each of the two logins.
    EXPECT_EQ(server.count("friends/list"), 2);

    channel.dispose();
    // Three ticks would be enough for a new attempt, so a disposed channel has given up
    // reconnecting.
    ticks(3);
    EXPECT_FALSE(server.socketOpen());
}

TEST_F(EventChannelTest, WhatWasPushedBeforeALateLoginIsFetched) {
    int fetches = 0;
    CopyKeeper::instance().keep(Copies::NEWS, Callback<>::unowned([&] { ++fetches; }));
    server.refuseSockets(true);
    channel.startTask(); // The game begins without it.
    server.settle();
    server.refuseSockets(false);
    ticks(2);
    server.settle();
    EXPECT_TRUE(channel.connected());
    // The login comes after the game has begun, so pushes may have been missed, and one fetch
    // makes up for them.
    EXPECT_EQ(fetches, 1);
}

TEST_F(EventChannelTest, AChannelThatKeepsClosingPilesUpNoQuestions) {
    // The answer is held back, so the question from the first login is still open during all five
    // reconnects. Each of them must find it there instead of asking again.
    server.hold("friends/list");
    open();
    for (int i = 0; i < 5; ++i) {
        server.dropSocket();
        ticks(2);
        server.settle();
    }
    EXPECT_TRUE(channel.connected());
    EXPECT_EQ(std::ranges::count_if(ServerManager::instance().requests(),
                                    [](const auto& open) { return open->getFunctionName().ends_with("friends/list"); }),
              1);
}

TEST_F(EventChannelTest, AnEventThatAChangeMayHaveOvertakenIsLookedIntoHoweverLateItIs) {
    open();
    int fetches = 0;
    CopyKeeper::instance().keep(Copies::PLAYER, Callback<>::unowned([&] { ++fetches; }));
    // Pushes a player record and returns how many fetches it caused, setting the counter back to 0
    // for the next call.
    const auto pushRecord = [&] {
        server.push(SocketEvent::PLAYER_UPDATE, {{"id", 7}});
        server.settle();
        return std::exchange(fetches, 0);
    };
    EXPECT_EQ(pushRecord(), 0);

    server.onFrame([](const std::string&) {}); // The channel stalls.
    ServerManager::instance().call("player/buy/container");
    server.settle();
    // The purchase may cause fetches of its own, which must not count towards the next push.
    fetches = 0;
    ticks(12);
    // Twelve ticks after the purchase no ping has been answered since, so the pushed record could
    // still be older than the purchase and is checked by a fetch.
    EXPECT_EQ(pushRecord(), 1);

    // Answers the pings that piled up during the stall. The count covers each frame sent since
    // open and may exceed the pings.
    for (std::size_t pings = server.frames().size(); pings > 0; --pings) {
        server.push(SocketEvent::PING);
    }
    server.settle();
    server.onFrame([&](const std::string&) { server.push(SocketEvent::PING); });
    // Six ticks contain at least one ping, which goes out every fifth, and this one is sent and
    // answered after the purchase.
    ticks(6);
    server.settle();
    EXPECT_EQ(pushRecord(), 0) << "it is newer than the answered ping, and so than the purchase";
}

TEST_F(EventChannelTest, ARefusedLoginLeavesItOpenAndIsTriedAgainAfterABreak) {
    open();
    server.onFrame([&](const std::string&) { server.push(SocketEvent::LOGIN, {{"error", 2}}); });
    server.dropSocket();
    ticks(5);
    EXPECT_TRUE(server.socketOpen());
    EXPECT_FALSE(channel.connected());

    // An empty handler brings back the server's normal replies, and with them the next login
    // succeeds.
    server.onFrame({});
    ticks(10);
    EXPECT_TRUE(channel.connected());
}

TEST_F(EventChannelTest, ASlowLoginIsNotSentTwice) {
    open();
    server.onFrame([](const std::string&) {});
    server.dropSocket();
    ticks(15);
    // The login from open was cleared from the history, so the one left is the login after the
    // drop, still unanswered after 15 ticks.
    EXPECT_EQ(std::ranges::count(server.frames(), Value(SocketEvent::LOGIN), [](const Value& f) { return f["ev"]; }),
              1);
}

TEST_F(EventChannelTest, BalancesAreFetchedWhereTheChannelOpensButIsSoonCutEachTime) {
    ProfileManager::instance();
    open();
    // Logins go unanswered from here on, so the socket opens each time but the channel never
    // counts as connected.
    server.onFrame([](const std::string&) {});
    for (int i = 0; i < 15; ++i) {
        server.dropSocket();
        ticks(2);
        server.settle();
        EXPECT_TRUE(server.socketOpen());
    }
    // Fifteen cuts lead to three fetches, so the balances stay fresh without a request for every
    // cut.
    EXPECT_EQ(server.count("player"), 3);
}

TEST_F(EventChannelTest, WhileItIsHeardAPurchaseDoesNotWaitForGoodForAQuestionThatIsNeverAnswered) {
    // The purchase touches the stock, and the question this callback asks about it will never be
    // answered.
    CopyKeeper::instance().keep(Copies::STOCK,
                                Callback<>::unowned([] { ServerManager::instance().call("player/containers"); }));
    open();
    server.makeUnreachable("player/containers");
    server.loseAnswers("player/buy/container");
    ServerManager::instance().call("player/buy/container", {}, {},
                                   RequestCallback::unowned([&](NetRequest&) { log.note("failure"); }));
    // After 25 ticks the purchase is still waiting, and by 40 it has failed. Taking the log
    // empties it, so the second count sees only what came in between.
    ticks(25);
    EXPECT_EQ(std::ranges::count(log.take(), "failure"), 0);
    ticks(15);
    EXPECT_EQ(std::ranges::count(log.take(), "failure"), 1);
}

TEST_F(EventChannelTest, PingsEveryFifthTickAndTimesOutOnce) {
    open();
    ticks(4);
    EXPECT_TRUE(server.frames().empty());
    ticks(1);
    ASSERT_EQ(server.frames().size(), 1U);
    EXPECT_EQ(server.frames()[0].toJson(), R"({"ev":30,"data":{"id":"0"}})");
    // The ping has been sent but its answer not yet handled, so the 40 ms passed here become the
    // measured time.
    clock.advance(40);
    Utils::update();
    server.settle();
    EXPECT_EQ(log.take(), Texts{"ping 40"});

    server.onFrame([](const std::string&) {});
    // The second ping goes out on the fifth tick and stays unanswered. Four ticks later there is
    // still no timeout, but the next tick brings it.
    ticks(5 + 4);
    EXPECT_EQ(log.take(), Texts{});
    ticks(1);
    server.push(SocketEvent::PING);
    ticks(3);
    // The late answer is not reported as a ping, and the timeout comes once, not again with each
    // tick.
    EXPECT_EQ(log.take(), Texts{"timeout"});
    EXPECT_EQ(server.frames().size(), 2U);
    ticks(1);
    EXPECT_EQ(server.frames().size(), 3U);
}

TEST_F(EventChannelTest, RoutesNumbersToNamedEvents) {
    open();
    log.watch(channel, "ServerEventManager::playerResourcesEvent", "resources");
    log.watch(channel, "ServerEventManager::transporterEvent", "transporter");
    log.watch(channel, "ServerEventManager::habitatEvent", "habitat");
    log.watch(channel, "ServerEventManager::collectByOtherPayerEvent", "collected");
    log.watch(channel, "ServerEventManager::itemReceivedEvent", "item");
    log.watch(channel, "ServerEventManager::tutorialFinishedEvent", "tutorial");
    log.watch(channel, "ServerEventManager::transporterEarnEvent", "earn");
    // Each message carries its own number as data, so the log shows which number led to which
    // event. Numbers 4, 12, 13 and 18 share the habitat event, and 13 raises the collected event
    // first as well.
    for (int number = 0; number < 40; ++number) {
        server.push(SocketEvent{number}, number);
    }
    server.settle();
    EXPECT_EQ(log.take(), (Texts{"resources 2", "transporter 3", "habitat 4", "habitat 12", "collected 13",
                                 "habitat 13", "habitat 18", "item 23", "tutorial 24", "earn 29"}));
}

TEST_F(EventChannelTest, RoutesNumbersToTheManagers) {
    struct Application : SessionControl {
        void endSession() override { ++ended; }
        int ended = 0;
    } application;
    const Hook<SessionControl> hook(application);
    StateManager::instance().init();
    open();

    server.push(SocketEvent::PLAYER_ATTRIBUTES, Value::array({{{"typeId", 4}, {"value", 500}}}));
    server.push(SocketEvent::PLAYER_UPDATE, {{"id", 7}});
    server.push(SocketEvent::PLAYER_RESOURCES, Value::array({{{"id", 1}, {"value", 700}}}));
    server.push(SocketEvent::CLOSING_SOCKET);
    for (SocketEvent event : {SocketEvent::ERA_CHANGED, SocketEvent::ENDGAME_STARTED, SocketEvent::GAME_ENDED}) {
        // Settling after each event completes its state request before the next begins, which
        // gives the three counted below.
        server.push(event);
        server.settle();
    }
    EXPECT_EQ(BonusManager::instance().moneyLimit(), 500);
    EXPECT_EQ(ProfileManager::instance().id(), 7);
    EXPECT_EQ(ProfileManager::instance().money(), 700) << "also while the game loads and shows no balance yet";
    EXPECT_EQ(application.ended, 1);
    EXPECT_EQ(server.count("config/state"), 3);
}

TEST_F(EventChannelTest, GoesOnAfterFramesThatAreNoEnvelope) {
    const ExpectWarning warning("not JSON");
    open();
    Bytes binary;
    channel.registerXEventListener(WebsocketManager::instance(), WebsocketManager::MESSAGE, [&](XEvent& event) {
        // Text messages pass through this listener too, and the cast gives null for them.
        if (const auto* message = dynamic_cast<BinaryMessageEvent*>(&event)) {
            binary = message->bytes;
        }
    });
    server.pushFrame({Kind::Text, "{"});
    // This is valid JSON but a list, so it has no event number to route. It is passed over like
    // the broken text before it, and the login at the end still gets through.
    server.pushFrame({Kind::Text, "[1]"});
    server.pushFrame({Kind::Binary, "\x01\x02"});
    server.push(SocketEvent::LOGIN, true);
    server.settle();
    EXPECT_EQ(binary, (Bytes{1, 2}));
    EXPECT_EQ(log.take(), Texts{"in"});
}

} // namespace
} // namespace quellan::test
