#include <gtest/gtest.h>

#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <tuple>
#include <vector>

#include "harness/EventLog.h"
#include "harness/FakeClock.h"
#include "harness/FakeServer.h"
#include "harness/LoopbackServer.h"
#include "harness/Printers.h"
#include "harness/Warnings.h"
#include "support/Text.h"
#include "system/network/CopyKeeper.h"
#include "system/network/ServerManager.h"

namespace quellan::test {
namespace {

using Outcome = platform::HttpResponse::Outcome;

/// Makes requests, is their handler, and notes every step of them.
class Caller : public BaseObject, public IRequestHandler {
public:
    explicit Caller(EventLog& log) : mLog(log) {}

    Ref<NetRequest> ask(std::string_view path) {
        auto request = call(
            path, {}, [this] { mLog.note("success"); }, [this] { mLog.note("failure"); }, {}, this);
        mLog.watch(*request, NetRequest::IO_ERROR, "io");
        mLog.watch(*request, NetRequest::SLOW_CALL, "slow");
        mLog.watch(*request, NetRequest::RESPONSE_EVENT, "response");
        return request;
    }

    void onRequestStart(NetRequest&) override { mLog.note("start"); }
    void onRequestFinished(NetRequest&) override { mLog.note("finished"); }

private:
    EventLog& mLog;
};

struct RequestTest : testing::Test {
    RequestTest() { log.watch(ServerManager::instance(), ServerManager::IO_ERROR, "offline"); }

    void ticks(int count) { clock.run(count * 1001, 1001); }
    void runWhileOthersAreAnswered(int seconds) {
        for (int i = 0; i < seconds; ++i) {
            caller->call("friends/list");
            clock.run(1000);
        }
    }

    FakeClock clock;
    FakeServer server;
    EventLog log;
    Ref<Caller> caller = make<Caller>(log);
};

TEST(RequestOnTheWire, PostsJsonWithTheSessionHeaders) {
    Texts sent;
    LoopbackServer loopback([&](Connection& client) {
        sent.push_back(client.readRequest());
        client.writeAnswer(R"({"data":{"n":1}})");
    });
    ServerManager& servers = ServerManager::instance();
    servers.setGameServerURL(loopback.url());
    servers.setVersion("1.7.0");

    const auto first = servers.call("config/state");
    ASSERT_TRUE(pollUntil(Network::instance().transport(), [&] { return !first->valid(); }));
    servers.setToken("t0k");
    const auto second = servers.call(loopback.url() + "/x", {{"id", 3e9}}, {}, {}, {}, nullptr, "EXTERNAL_SERVER");
    ASSERT_TRUE(pollUntil(Network::instance().transport(), [&] { return !second->valid(); }));
    loopback.stop();

    ASSERT_EQ(sent.size(), 2U);
    EXPECT_TRUE(sent[0].starts_with("POST /api/config/state HTTP/1.1\r\n")) << sent[0];
    EXPECT_TRUE(contains(sent[0], "\r\nContent-Type: application/json\r\nX-Version: 1.7.0\r\n")) << sent[0];
    EXPECT_TRUE(sent[0].ends_with("\r\n\r\n{}")) << sent[0];
    EXPECT_TRUE(sent[1].starts_with("POST /x ")) << sent[1];
    EXPECT_TRUE(contains(sent[1], "\r\nX-Auth-Token: t0k\r\n")) << sent[1];
    EXPECT_TRUE(sent[1].ends_with(R"({"id":3000000000})")) << sent[1];
    EXPECT_EQ(first->id(), 2);
    EXPECT_EQ(second->data(), (Value{{"n", 1}}));
}

TEST(RequestOnTheWire, SurvivesOneDroppedConnection) {
    int connections = 0;
    LoopbackServer loopback([&](Connection& client) {
        client.readRequest();
        if (++connections > 1) {
            client.writeAnswer(R"({"error":{"code":6}})", 400);
        }
    });
    const auto request = ServerManager::instance().call("player", {}, {}, {}, {}, nullptr, loopback.url());
    ASSERT_TRUE(pollUntil(Network::instance().transport(), [&] { return !request->valid(); }));
    EXPECT_EQ(request->error(), Errors::NOT_ENOUGH_RESOURCES);
}

TEST(RequestOnTheWire, OnlyWhatChangesNothingMoreIsSentAgain) {
    for (const auto& [path, expectedSends] : {std::pair{"player", 2}, {"route/send", 2}, {"buy", 1}}) {
        int sends = 0;
        LoopbackServer loopback([&](Connection& client) { sends += !client.readRequest().empty(); });
        const auto request = ServerManager::instance().call(path, {}, {}, {}, {}, nullptr, loopback.url());
        ASSERT_TRUE(pollUntil(Network::instance().transport(), [&] { return !request->valid(); }));
        loopback.stop();
        EXPECT_EQ(request->error(), Errors::SERVICE_NOT_FOUND);
        EXPECT_EQ(sends, expectedSends) << path;
    }
}

// As when a router has forgotten them: they look alive until something is sent.
TEST(RequestOnTheWire, GetsThroughWhenAllKeptAliveConnectionsAreDead) {
    std::vector<std::jthread> forgotten;
    LoopbackServer loopback([&](Connection& client) {
        const bool keptAlive = client.readRequest().starts_with("POST /api/look");
        client.write("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\n{}");
        if (keptAlive) {
            forgotten.push_back(client.goOnWith([](Connection& idle) { idle.readRequest(); }));
        }
    });
    const auto callAtOnce = [&](const char* path, int count) {
        std::vector<Ref<NetRequest>> requests;
        requests.reserve(count);
        for (int i = 0; i < count; ++i) {
            requests.push_back(ServerManager::instance().call(path, {}, {}, {}, {}, nullptr, loopback.url()));
        }
        for (const Ref<NetRequest>& request : requests) {
            ASSERT_TRUE(pollUntil(Network::instance().transport(), [&] { return !request->valid(); }));
            EXPECT_TRUE(request->succeeded()) << path;
        }
    };
    callAtOnce("look", 3);
    callAtOnce("player", 1);
    callAtOnce("look", 1);
    callAtOnce("buy", 1);
    shutDownObjects(); // Closes what is still open, which the threads wait for.
}

TEST_F(RequestTest, JudgesAnAnswerByItsEnvelope) {
    const struct {
        int status;
        const char* body;
        int code;
        const char* data;
        bool hasData;
    } cases[] = {
        {500, R"({"data":[1]})", 0, "[1]", true},
        {200, R"({"data":5,"error":{"code":3}})", 0, "5", true},
        {200, R"({"data":0})", 0, R"({"data":0})", false},
        {200, R"({"pos":4})", 0, R"({"pos":4})", true},
        {200, R"({"error":{"code":13,"why":1}})", 13, R"({"code":13,"why":1})", false},
        {200, R"({"error":{}})", 1, "{}", false},
        {200, R"({"error":"bad"})", 1, R"("bad")", false},
        {200, R"({"data":)", 404, R"({"message":"answer is not JSON","code":404})", false},
        {502, R"({"note":"gateway"})", 404, R"({"message":"HTTP status 502","code":404})", false},
    };
    for (const auto& entry : cases) {
        SCOPED_TRACE(entry.body);
        server.respond("a", {.status = entry.status, .body = entry.body});
        const auto request = caller->ask("a");
        EXPECT_EQ(request->errorCode(), NetRequest::NOT_ENDED);
        server.settle();
        EXPECT_EQ(request->errorCode(), entry.code);
        EXPECT_EQ(request->data().toJson(), entry.data);
        EXPECT_EQ(request->hasData(), entry.hasData);
        EXPECT_EQ(request->body(), entry.body);
    }
}

TEST_F(RequestTest, EndsInOrderAndRetriesOnlyATransportFailure) {
    const Texts broken = {"start", "io", "failure", "response", "finished", "offline"};
    const std::tuple<platform::HttpResponse, int, Texts> cases[] = {
        {{.body = "{}"}, 1, {"start", "success", "response", "finished"}},
        {{.body = R"({"error":{"code":404}})"}, 1, {"start", "failure", "response", "finished", "offline"}},
        {{.outcome = Outcome::Failed}, 1, broken},
        {{.outcome = Outcome::Failed, .unsent = true}, 2, broken},
        {{.outcome = Outcome::Incomplete}, 1, broken},
        {{.outcome = Outcome::Refused}, 1, broken},
    };
    for (const auto& [response, sends, steps] : cases) {
        server.clearHistory();
        server.respond("a", response);
        caller->ask("a");
        server.settle();
        EXPECT_EQ(log.take(), steps);
        EXPECT_EQ(server.count("a"), sends);
    }
}

TEST_F(RequestTest, KeepsThreeInFlightAndTheRestInOrder) {
    std::map<std::string, Ref<NetRequest>> requests;
    for (const char* path : {"a", "b", "c", "d", "e", "f"}) {
        server.hold(path);
        requests[path] = caller->ask(path);
    }
    ServerManager::instance().releaseRequest(*requests["d"]);
    EXPECT_EQ(server.paths(), (Texts{"a", "b", "c"}));

    ServerManager::instance().releaseRequest(*requests["a"]);
    ServerManager::instance().releaseRequest(*requests["a"]);
    caller->ask("g");
    EXPECT_EQ(server.paths(), (Texts{"a", "b", "c", "e"}));

    server.release("b");
    server.settle();
    EXPECT_EQ(server.paths(), (Texts{"a", "b", "c", "e", "f"}));
}

TEST_F(RequestTest, ChangesGoBeforeTheQuestionsInTheQueueEachInTheOrderMade) {
    for (const char* path : {"player", "guild/find", "friends/list", "config/state", "player/techs", "guild/donate",
                             "player/research", "lottery/play"}) {
        server.hold(path);
        caller->ask(path);
    }
    for (const char* path : {"player", "guild/find", "friends/list", "guild/donate", "player/research"}) {
        server.release(path);
        server.settle();
    }
    EXPECT_EQ(server.paths(), (Texts{"player", "guild/find", "friends/list", "guild/donate", "player/research",
                                     "lottery/play", "config/state", "player/techs"}));
}

TEST_F(RequestTest, IsSlowFromTheThirdTickOfEachSend) {
    server.hold("a");
    caller->ask("a");
    ticks(2);
    EXPECT_EQ(log.take(), Texts{"start"});
    ticks(2);
    EXPECT_EQ(log.take(), (Texts{"slow", "slow"}));

    server.makeUnreachable("a");
    server.release("a");
    server.poll();
    server.hold("a");
    ticks(2);
    EXPECT_EQ(log.take(), Texts{});
    ticks(1);
    EXPECT_EQ(log.take(), Texts{"slow"});
}

TEST_F(RequestTest, EndsSilentlyWithItsOwner) {
    for (const char* path : {"a", "b", "c", "d"}) {
        caller->ask(path);
    }
    log.take();
    caller->dispose();
    ticks(4);
    EXPECT_EQ(log.take(), Texts{});
    EXPECT_EQ(server.count("d"), 0);
}

TEST_F(RequestTest, ADistantServerActsAtOnceWhateverBecomesOfItsAnswer) {
    int bought = 0;
    server.answerWith("buy", [&](const Value&) { return ++bought; });
    server.setLatency("buy", 1000);
    const auto late = caller->ask("buy");
    caller->call("buy")->dispose();
    clock.run(900);
    EXPECT_EQ(bought, 2);
    EXPECT_EQ(late->errorCode(), NetRequest::NOT_ENDED);
    clock.run(200);
    EXPECT_EQ(late->data(), Value(1));

    server.setLatency("buy", 0);
    server.loseAnswers("buy");
    const auto repeated = caller->ask("buy");
    server.settle();
    EXPECT_EQ(repeated->error(), Errors::SERVICE_NOT_FOUND);
    EXPECT_EQ(bought, 3);
}

TEST_F(RequestTest, TheSameActIsNotSentAgainWhileItIsUnderWay) {
    server.hold("buy");
    caller->ask("buy");
    caller->ask("buy");
    EXPECT_EQ(log.take(), (Texts{"start", "start"}));
    server.release("buy");
    clock.run(100);
    EXPECT_EQ(server.count("buy"), 1);
    EXPECT_EQ(log.take(), (Texts{"success", "response", "finished", "response", "finished"}));
    caller->ask("buy");
    server.settle();
    EXPECT_EQ(server.count("buy"), 2);
}

TEST_F(RequestTest, AnAnswerThatWasOvertakenByAnActionIsAskedForAgain) {
    int bought = 0;
    server.answerWith("buy", [&](const Value&) { return ++bought; });
    server.answerWith("player", [&](const Value&) { return bought + 10; });
    server.setLatency("player", 1000);
    const auto question = caller->ask("player");
    server.poll();
    server.setLatency("player", 0);
    caller->ask("buy");
    clock.run(1200);
    EXPECT_EQ(question->data(), Value(11));
    EXPECT_EQ(log.take(),
              (Texts{"start", "start", "success", "response", "finished", "success", "response", "finished"}));
}

TEST_F(RequestTest, QuestionsThatAreOvertakenAgainAndAgainKeepNoChangeWaiting) {
    server.setLatency(1000);
    for (const char* path : {"player", "guild/find", "config/state"}) {
        caller->ask(path);
    }
    caller->ask("buy");
    for (int i = 0; i < 4; ++i) { // As when the event channel closes every second.
        clock.run(800);
        CopyKeeper::instance().catchUp(Copies::ALL);
    }
    EXPECT_EQ(server.count("buy"), 1);
}

TEST_F(RequestTest, WhatAnEventTellsOfIsFetchedAnewAndOutdatesWhatWasAskedBefore) {
    CopyKeeper& copies = CopyKeeper::instance();
    copies.keep(Copies::GUILD, Callback<>::unowned([&] { log.note("fetch"); }));
    server.setLatency(1000);
    caller->ask("guild/find");
    server.poll();
    copies.catchUp(Copies::GUILD);
    copies.goOn();
    EXPECT_EQ(log.take(), (Texts{"start", "fetch"}));
    clock.run(2500);
    EXPECT_EQ(server.count("guild/find"), 2);
    EXPECT_EQ(log.take(), (Texts{"success", "response", "finished"}));

    server.hold("guild/donate");
    caller->call("guild/donate");
    copies.catchUp(Copies::GUILD);
    copies.goOn();
    EXPECT_EQ(log.take(), Texts{}) << "it may change once more";
    server.release("guild/donate");
    clock.run(1500);
    EXPECT_EQ(log.take(), Texts{"fetch"});
}

TEST_F(RequestTest, AnActWhoseAnswerIsLostEndsOnceItsOutcomeIsKnown) {
    CopyKeeper& copies = CopyKeeper::instance();
    const auto refetch = [&] {
        log.note("fetch");
        caller->call("player", {}, [&] { log.note("fetched"); });
    };
    copies.keep(Copies::STOCK, {caller, refetch});
    copies.keep(Copies::GUILD, {caller, [&] { log.note("guild"); }});
    server.loseAnswers("player/buy/container");
    server.loseAnswers("player", NetRequest::IO_RETRIES);
    server.hold("player/sell/container");
    caller->ask("player/sell/container");
    caller->ask("player/buy/container");
    copies.whenSettled(Copies::STOCK, Callback<>::unowned([&] { log.note("settled"); }));
    copies.whenSettled(Copies::GUILD, Callback<>::unowned([&] { log.note("nothing to do with it"); }));
    server.settle();
    EXPECT_EQ(log.take(), (Texts{"start", "start", "nothing to do with it", "io"}));

    server.release("player/sell/container");
    server.settle();
    EXPECT_EQ(log.take(), (Texts{"success", "response", "finished", "fetch"})) << "nor is it known yet";
    clock.frame(6000);
    server.settle();
    EXPECT_EQ(log.take(), (Texts{"fetched", "failure", "response", "finished", "offline", "settled"}));
    EXPECT_EQ(server.count("player"), 3);
    EXPECT_EQ(server.count("player/buy/container"), 1);
}

TEST_F(RequestTest, AValueWhoseSecondSendFindsNoConnectionMayBeSetAllTheSame) {
    CopyKeeper::instance().keep(Copies::FLEET, Callback<>::unowned([&] { log.note("fetch"); }));
    server.setLatency("transporter/rename", 1000);
    server.loseAnswers("transporter/rename");
    const auto request = caller->ask("transporter/rename");
    clock.run(500);
    server.makeUnreachable("transporter/rename");
    clock.run(5000);
    EXPECT_EQ(server.count("transporter/rename"), 2);
    EXPECT_TRUE(request->isUncertain());
    EXPECT_EQ(log.take(), (Texts{"start", "io", "fetch", "failure", "response", "finished", "offline"}));
}

TEST_F(RequestTest, NobodyWaitsForAQuestionThatAloneGoesUnansweredForHalfAMinute) {
    CopyKeeper& copies = CopyKeeper::instance();
    copies.keep(Copies::STOCK, {caller, [&] { caller->call("player", {}, [&] { log.note("fetched"); }); }});
    server.makeUnreachable("player");
    server.loseAnswers("player/buy/container");
    caller->call("player/buy/container", {}, {}, [&] { log.note("failure"); });
    copies.whenSettled(Copies::STOCK, Callback<>::unowned([&] { log.note("waited"); }));
    clock.run(100'000);
    EXPECT_EQ(log.take(), Texts{}) << "in an outage, it could only be bought twice";
    server.respond("player", {.status = 502, .body = "<html>Bad Gateway</html>"});
    clock.run(100'000);
    EXPECT_EQ(log.take(), Texts{}) << "a gateway is not the server";
    server.makeUnreachable("player");
    runWhileOthersAreAnswered(29);
    EXPECT_EQ(log.take(), Texts{});
    runWhileOthersAreAnswered(7);
    EXPECT_EQ(log.take(), (Texts{"failure", "offline", "waited"}));
    EXPECT_FALSE(ServerManager::instance().hasRequestsUpTo(ServerManager::instance().lastRequestId()));

    server.setLatency("player/buy/container", 20'000);
    server.loseAnswers("player/buy/container");
    caller->call("player/buy/container", {}, {}, [&] { log.note("failure"); });
    clock.run(100'000);
    EXPECT_EQ(log.take(), Texts{}) << "in the next outage, it is waited for again";
    server.forget("player");
    clock.run(6000);
    EXPECT_EQ(log.take(), (Texts{"fetched", "fetched", "failure", "offline"})) << "since it is still asked";
}

TEST_F(RequestTest, AfterAnOutageTheOutcomeIsAwaitedThoughAnotherQuestionIsNeverAnswered) {
    const auto fetch = [&] { caller->call("player", {}, [&] { log.note("fetched"); }); };
    CopyKeeper::instance().keep(Copies::STOCK, {caller, fetch});
    server.setLatency("scores/list", 1'000'000);
    caller->call("scores/list")->keepAsking();
    server.makeUnreachable("player");
    server.loseAnswers("player/buy/container");
    caller->call("player/buy/container", {}, {}, [&] { log.note("failure"); });
    clock.run(62'000); // The other question has just been asked again, and is waited for alone.
    EXPECT_EQ(log.take(), Texts{"offline"});
    server.forget("player");
    runWhileOthersAreAnswered(40);
    EXPECT_EQ(log.take(), (Texts{"fetched", "failure", "offline"}));
}

TEST_F(RequestTest, QuestionsThatGoUnansweredForEverHoldUpNoOther) {
    server.setLatency("scores/list", 1'000'000);
    for (int from = 0; from < 5; ++from) {
        caller->call("scores/list", {{"from", from}})->keepAsking();
    }
    clock.run(150'000);
    for (int times = 1; times < 4; ++times) {
        caller->call("player");
        clock.run(1000);
        EXPECT_EQ(server.count("player"), times);
    }

    server.makeUnreachable("friends/list");
    const Ref<NetRequest> failedOnce = caller->call("friends/list", {}, [&] { log.note("answered"); });
    failedOnce->keepAsking();
    clock.run(1000);
    server.forget("friends/list");
    log.take();
    clock.run(300'000);
    EXPECT_EQ(log.take(), Texts{"answered"}) << "it takes its turn among them";
}

TEST_F(RequestTest, ASlowRecordHoldsUpOnlyWhatItIsAskedFor) {
    CopyKeeper& copies = CopyKeeper::instance();
    copies.keep(Copies::GUILD, {caller, [&] { caller->call("player"); }});
    server.hold("player");
    copies.catchUp(Copies::GUILD);
    copies.goOn();
    EXPECT_FALSE(copies.settled(Copies::GUILD));
    EXPECT_TRUE(copies.settled(Copies::STOCK)) << "the record tells of it too";
}

TEST_F(RequestTest, AnActOutlivesItsOwnerAndIsThenLookedInto) {
    CopyKeeper& copies = CopyKeeper::instance();
    copies.keep(Copies::STOCK, Callback<>::unowned([&] { log.note("fetch"); }));
    server.setLatency(1000);
    for (const char* path : {"player/buy/container", "friends/list", "friends/list", "player/sell/container"}) {
        caller->ask(path);
    }
    server.poll();
    caller->dispose();
    log.take();
    EXPECT_FALSE(copies.settled(Copies::STOCK));
    clock.run(1100);
    EXPECT_EQ(log.take(), Texts{"fetch"});
    EXPECT_EQ(server.count("player/sell/container"), 0) << "it had not left";
    EXPECT_TRUE(copies.settled(Copies::STOCK));
}

TEST_F(RequestTest, OfSeveralValuesTheLastOneStays) {
    std::string names;
    server.answerWith("transporter/rename", [&](const Value& params) {
        names += params["name"].toText();
        return true;
    });
    server.setLatency("transporter/rename", 1000);
    server.loseAnswers("transporter/rename");
    for (const char* name : {"A", "B", "C"}) {
        caller->call("transporter/rename", {{"name", name}});
    }
    caller->call("guild/edit");
    server.poll();
    EXPECT_EQ(server.paths(), (Texts{"transporter/rename", "guild/edit"}));
    clock.run(5000);
    EXPECT_EQ(names, "AABC");

    server.hold("route/send");
    for (const int transporter : {1, 1, 2}) {
        caller->call("route/send", {{"transporterId", transporter}});
    }
    EXPECT_EQ(server.lastParams("route/send"), (Value{{"transporterId", 2}}));
    EXPECT_EQ(server.count("route/send"), 2) << "the routes of different transporters do not wait for each other";
}

TEST_F(RequestTest, WhatAChangeDoesNotTellIsFetchedOnceNothingChangesItAnyMore) {
    CopyKeeper& copies = CopyKeeper::instance();
    copies.keep(Copies::FLEET, Callback<>::unowned([&] { log.note("fleet"); }));
    copies.keep(Copies::LICENCES, Callback<>::unowned([&] { log.note("licences"); }));
    caller->call("route/send");
    server.settle();
    EXPECT_EQ(log.take(), Texts{"licences"});

    server.hold("player/buy/container");
    caller->call("player/buy/container");
    caller->call("route/send");
    server.settle();
    EXPECT_EQ(log.take(), Texts{});
    server.release("player/buy/container");
    server.settle();
    EXPECT_EQ(log.take(), Texts{"licences"});
}

TEST_F(RequestTest, ACallbackThatDisposesOrThrowsFreesExactlyOneSlot) {
    const ExpectWarning warning("broken callback");
    const auto owner = make<BaseObject>();
    owner->call(
        "a", {}, [&] { owner->dispose(); }, {}, {}, caller);
    caller->call(
        "b", {}, [] { throw std::runtime_error("broken callback"); }, {}, {}, caller);
    server.hold("wait");
    for (int i = 0; i < 5; ++i) {
        caller->call("wait");
    }
    server.settle();
    EXPECT_EQ(log.take(), (Texts{"start", "start", "finished", "finished"}));
    EXPECT_EQ(server.count("wait"), 3);
}

} // namespace
} // namespace quellan::test
