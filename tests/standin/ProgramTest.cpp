// The program itself, on the baked map, reached over real sockets with the client's transport.
#include <gtest/gtest.h>

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "harness/LoopbackServer.h"
#include "harness/Printers.h"
#include "harness/StandinProcess.h"
#include "harness/TempFolder.h"
#include "platform/net/CurlTransport.h"
#include "support/Text.h"

namespace quellan::test {
namespace {

class StandinProgram : public testing::Test {
protected:
    // The transport delivers the answer only while it is polled, so this waits before returning,
    // and the callback's references stay valid. A body that cannot be parsed becomes an empty
    // value and fails the data check with its path. If no answer comes, value() throws and ends
    // the test.
    Value post(const std::string& base, const std::string& path, const Value& params = Value::object()) {
        std::optional<Value> answer;
        transport->send(
            {.method = "POST",
             .url = base + "/api/" + path,
             .headers = {{"X-Auth-Token", token}},
             .body = params.toJson()},
            [&](const platform::HttpResponse& response) { answer = Value::parse(response.body).value_or(Value()); });
        EXPECT_TRUE(pollUntil(*transport, [&] { return answer.has_value(); }));
        EXPECT_TRUE(answer.value().has("data")) << path << ": " << answer->toJson();
        return (*answer)["data"];
    }

    // The master server lists the game server's address, so it is looked up again for each started
    // program.
    std::string gameUrl(const StandinProcess& program) {
        return post(program.masterUrl(), "servers", {{"userId", 0}})["servers"][0]["url"].toText();
    }

    std::unique_ptr<platform::Transport> transport = platform::makeCurlTransport();
    // Sent with every post. Assigning the guest's token here signs in all later calls, including
    // those after the restart.
    std::string token = "none";
};

TEST_F(StandinProgram, AGuestBuysATransporterSendsItEarnsAndFindsItAgainAfterARestart) {
    const TempFolder folder;
    // Both runs get the same state file, which is how the second finds what the first saved. The
    // folder is declared first and so outlives both programs.
    const std::vector<std::string> arguments{"--speed=200", "--state=" + folder.path() + "/state.json"};
    StandinProcess first(arguments);
    ASSERT_TRUE(first.greeting.starts_with("listening")) << first.greeting;
    const std::string game = gameUrl(first);
    const int colony = post(game, "location/players")["colonies"][0]["id"].toInt();
    token = post(game, "user/start/anon", {{"locationId", colony}})["user"]["token"].toText();

    // Keeps only the latest data for each event number.
    std::map<int, Value> events;
    const auto socket = transport->makeSocket(
        {.url = replaceAll(game, "http", "ws") + "/ws", .origin = "*", .protocol = "pallix-protocol"},
        [&](const platform::WebSocketReport& report) {
            const Value frame = Value::parse(report.payload).value_or(Value());
            events[frame["ev"].toInt()] = frame["data"];
        });
    socket->connect();
    ASSERT_TRUE(pollUntil(*transport, [&] { return socket->connected(); }));
    socket->sendText(Value{{"ev", 1}, {"data", Value{{"token", token}}}}.toJson());
    // Reading events[1] creates an empty entry, so the test waits for a real value and not just
    // for the key.
    ASSERT_TRUE(pollUntil(*transport, [&] { return events[1].truthy(); }));

    const Value id = post(game, "player/buy/transporter", {{"confType", 1}, {"locationId", colony}})["id"];
    const double money = post(game, "player")["resources"][0]["value"].toNumber();
    const int food = 4;
    // Locations are numbered from the colony's id: colony 3 would have 301 and 302. The factory is
    // the first if that has type 4, otherwise the second.
    const int foodFactory =
        colony * 100 + (post(game, "location", {{"id", colony * 100 + 1}})["locationType"] == 4 ? 1 : 2);
    const Value stops =
        Value::array({{{"locationId", foodFactory}, {"load", food}}, {{"locationId", colony}, {"unload", food}}});
    post(game, "route/send", {{"transporterId", id}, {"stops", stops}});
    // The program may stop only after this event, because the later comparison needs earnings in
    // the saved state.
    ASSERT_TRUE(pollUntil(*transport, [&] { return events.contains(29); }));
    EXPECT_EQ(first.stop(), 0);

    const StandinProcess second(arguments);
    const std::string restarted = gameUrl(second);
    EXPECT_GT(post(restarted, "player")["resources"][0]["value"].toNumber(), money);
    EXPECT_EQ(post(restarted, "transporter/info", {{"id", id}})["loopRoute"]["stops"], stops);
}

TEST_F(StandinProgram, WhatKeepsItFromStartingIsSaidPlainly) {
    // Holds a port for the whole test, so the first case finds it taken.
    const LoopbackServer squatter([](Connection&) {});
    const std::string port(split(squatter.url(), ":").back());
    const std::pair<std::string, std::string> cases[] = {{"--game-port=" + port, "cannot open port " + port},
                                                         {"--era=8", "--era takes a number from 0 to 7"},
                                                         {"--assets=/nowhere", "there is no map in /nowhere"}};
    for (const auto& [arguments, complaint] : cases) {
        StandinProcess program({arguments});
        EXPECT_TRUE(contains(program.greeting, complaint)) << program.greeting;
        // The program has to end by itself and report failure in its exit code.
        EXPECT_NE(program.wait(), 0);
    }
}

} // namespace
} // namespace quellan::test
