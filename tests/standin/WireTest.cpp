// Accounts and tokens, bad input, the state file, and the list of paths.
#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <cstddef>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "StandinTest.h"
#include "bake/Folders.h"
#include "harness/TempFolder.h"
#include "standin/state/StateFile.h"
#include "support/Text.h"

namespace quellan::standin {
namespace {

namespace fs = std::filesystem;

class StandinWire : public StandinTest {
protected:
    StandinWire() : StandinTest({.neighbours = 2}) {}

    Value logIn(std::string_view name, std::string_view digest) {
        return post(Service::Account, "user/login", {{"emailOrName", name}, {"password", digest}});
    }
};

/// The MD5 digests of "123456" and of the empty text.
constexpr std::string_view DIGEST = "e10adc3949ba59abbe56e057f20f883e";
constexpr std::string_view EMPTY_DIGEST = "d41d8cd98f00b204e9800998ecf8427e";

TEST_F(StandinWire, AGuestRegistersAndComesBackAsTheSamePlayer) {
    EXPECT_EQ(logIn("SID_NOT_REGISTERED", EMPTY_DIGEST)["error"]["code"], Error::WRONG_CREDENTIALS);
    EXPECT_EQ(logIn("Ada", EMPTY_DIGEST)["error"]["code"], Error::WRONG_CREDENTIALS);

    const Value created = post(Service::Account, "user/create", {{"password", "123456"}})["data"];
    const std::string token = created["token"].toText();
    EXPECT_EQ(logIn(created["name"].toText(), DIGEST)["data"]["_id"], created["_id"]);
    EXPECT_FALSE(logIn(created["name"].toText(), "123456").has("data"));

    Value form = {{"email", "nowhere"}, {"username", "ADA"}, {"password", "0123abcd"}};
    EXPECT_EQ(post(Service::Account, "user/check", form)["data"], (Value{{"email", true}, {"name", false}}));
    EXPECT_EQ(post(Service::Account, "user/register", form, token)["error"]["msg"]["email"], "error.email");
    form.set("email", "eve@example.org").set("username", "Eve");
    EXPECT_EQ(post(Service::Account, "user/register", form, "guess")["error"]["code"], Error::UNAUTHORIZED);
    EXPECT_TRUE(post(Service::Account, "user/register", form, token).has("data"));

    const Value servers = {{"userId", created["_id"]}};
    EXPECT_EQ(post(Service::Master, "servers", servers)["data"]["servers"][0]["lastTimeActive"], 0);
    const Value link = {{"currentToken", me.token}, {"accountToken", token}};
    for (int attempt = 0; attempt < 2; ++attempt) {
        EXPECT_EQ(post(Service::Game, "user/register", link)["data"]["user"]["isRegistered"], true);
    }
    for (const Value& asker : {servers, Value{{"userId", me.id}}}) {
        EXPECT_NE(post(Service::Master, "servers", asker)["data"]["servers"][0]["lastTimeActive"], 0);
    }

    const Value again = {{"token", logIn("eve@example.org", "0123abcd")["data"]["token"]}, {"useAccount", true}};
    const Value player = post(Service::Game, "user/login", again)["data"]["player"];
    EXPECT_EQ(player["id"], me.id);
    EXPECT_EQ(player["name"], "Eve");

    const std::string stored = stateToText(server.realm());
    for (const std::string_view secret : {DIGEST, std::string_view("0123abcd"), {token}, {me.token}}) {
        EXPECT_FALSE(contains(stored, secret)) << secret;
    }
}

TEST_F(StandinWire, AnIdentityOfAnotherServiceOpensTheAccountThatRegisteredIt) {
    for (const std::string service : {"user/facebook", "user/gamecenter"}) {
        const Value identity = {{"token", "abc"}, {"identifier", "abc"}};
        EXPECT_EQ(post(Service::Account, service + "/login", identity)["error"]["code"], Error::ENTITY_NOT_FOUND);
        const Value created = post(Service::Account, "user/create", {{"password", "1"}})["data"];
        post(Service::Account, service + "/register", identity, created["token"].toText());
        EXPECT_EQ(post(Service::Account, service + "/login", identity)["data"]["_id"], created["_id"]);
    }
}

TEST_F(StandinWire, TheChannelChecksItsLoginAndKeepsOnlyTheNewestOfAPlayer) {
    Visitor& second = join();
    second.frames.clear();
    send(second, Event::LOGIN, {{"token", "guess"}});
    send(second, Event::CHAT_SUBSCRIBE, {{"chan", "global"}});
    server.receive(second.connection, "]");
    EXPECT_EQ(second.frames, (std::vector<Value>{{{"ev", 1}, {"data", false}}}));

    send(second, Event::LOGIN, {{"token", me.token}});
    EXPECT_EQ(me.take(Event::CLOSING_SOCKET).size(), 1);
    ask(me, "lottery/freeticket");
    EXPECT_TRUE(me.take(Event::PLAYER_RESOURCES).empty());
    EXPECT_EQ(second.take(Event::PLAYER_RESOURCES).size(), 1);
}

TEST_F(StandinWire, BadRequestsGetAnErrorThatEchoesNothingAndChangeNothing) {
    const std::string before = stateToText(server.realm());
    for (const auto& [service, path] : server.routes().paths()) {
        for (const char* body : {"", "{\"password\": \"secret", "[\"secret\"]"}) {
            const Value answer = server.answer(service, path, me.token, body);
            EXPECT_EQ(answer["error"]["code"], Error::WRONG_PARAMS) << path << body;
            EXPECT_FALSE(contains(answer.toJson(), "secret"));
        }
        const bool isOpen = service != Service::Game || path.starts_with("user/") || path == "clientlog/log" ||
                            path == "location/players";
        EXPECT_EQ(server.answer(service, path, "secret", "{}")["error"]["code"] == Error::UNAUTHORIZED,
                  !isOpen || (service == Service::Account && path == "user/register"))
            << path;
    }
    EXPECT_EQ(server.answer(Service::Master, "player", me.token, "{}")["error"]["code"], Error::SERVICE_NOT_FOUND);
    EXPECT_TRUE(stateToText(server.realm()) == before);
}

TEST_F(StandinWire, AnyNumbersInAnyRequestAreAnsweredOrRefusedWhole) {
    const Visitor& other = join();
    const int numbers[] = {0, 1, 6, AIR_SITE, 10004, 999999999, other.id, me.transporterId};
    std::string state = stateToText(server.realm());
    for (const int number : numbers) {
        Value params = route(me.transporterId, number, HOME, number);
        for (const char* key :
             {"id",         "locationId", "playerId", "confType", "buildingType", "hotspot",  "fromSlot",
              "targetSlot", "amount",     "techId",   "itemId",   "value",        "goodType", "guildId",
              "colonyId",   "tutorial",   "from",     "to",       "seconds",      "count"}) {
            params.set(key, number);
        }
        params.set("ids", Value::array({number}));
        for (const auto& [service, path] : server.routes().paths()) {
            const bool refused = server.answer(service, path, me.token, params.toJson()).has("error");
            const std::string earlier = std::exchange(state, stateToText(server.realm()));
            EXPECT_TRUE(!refused || state == earlier) << path << " with " << number;
        }
    }
    EXPECT_NO_THROW(wait(HOUR));
}

TEST_F(StandinWire, ASavedRoundGoesOnExactlyAsItWouldHave) {
    ask(me, "route/send", route(me.transporterId, FOOD_FACTORY, HOME, FOOD));
    ask(me, "building/upgrade", {{"buildingType", 1}});
    wait(30);
    const test::TempFolder folder;
    const fs::path file = fs::path(folder.path()) / "state.json";
    EXPECT_FALSE(readStateFile(file));
    writeStateFile(file, stateToText(server.realm()));
    EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);

    const Server::Clock sameClock = [this] { return clock; };
    Server restarted(smallMap(), sameClock, {}, readStateFile(file));
    clock += HOUR;
    const Value record = server.answer(Service::Game, "player", me.token, "{}");
    EXPECT_EQ(restarted.answer(Service::Game, "player", me.token, "{}"), record);
    EXPECT_TRUE(stateToText(restarted.realm()) == stateToText(server.realm()));

    EXPECT_THROW(Server(Map("another"), sameClock, {}, readStateFile(file)), std::runtime_error);
    writeStateFile(file, R"({"now": 3})");
    EXPECT_THROW(readStateFile(file), FormatError);
}

std::string contentOf(const fs::path& file) {
    std::ifstream stream(file);
    return {std::istreambuf_iterator<char>(stream), {}};
}

/// The texts of a source file that are given to `call`, or that go on from the root of a known path.
std::set<std::string> pathsIn(const std::string& source, const std::set<std::string>& roots) {
    std::set<std::string> paths;
    const std::vector<std::string_view> pieces = split(source, "\"");
    for (std::size_t index = 1; index < pieces.size(); ++index) {
        const std::string_view text = pieces[index];
        const bool isWords = std::ranges::all_of(text, [](unsigned char c) { return std::isalpha(c) || c == '/'; });
        const bool hasKnownRoot = contains(text, "/") && roots.contains(std::string(split(text, "/").front()));
        if (isWords && (hasKnownRoot || trim(pieces[index - 1]).ends_with("call("))) {
            paths.emplace(text);
        }
    }
    return paths;
}

TEST_F(StandinWire, EveryPathThatTheClientNamesIsServedAndDescribed) {
    const std::string protocol = contentOf(test::projectFolder() / "docs/protocol.md");
    std::set<std::string> served;
    std::set<std::string> roots;
    for (const auto& [service, path] : server.routes().paths()) {
        served.insert(path);
        roots.emplace(split(path, "/").front());
        EXPECT_TRUE(contains(protocol, "`" + path + "`")) << path;
    }

    std::set<std::string> named;
    for (const char* layer : {"src/system", "src/game", "src/screens", "src/app"}) {
        for (const auto& entry : fs::recursive_directory_iterator(test::projectFolder() / layer)) {
            if (entry.path().extension() == ".cpp" || entry.path().extension() == ".h") {
                named.merge(pathsIn(contentOf(entry.path()), roots));
            }
        }
    }
    for (const std::string& path : named) {
        const auto next = served.lower_bound(path); // The beginning of several paths ends with a slash.
        EXPECT_TRUE(next != served.end() && (path.ends_with('/') ? next->starts_with(path) : *next == path)) << path;
    }
    EXPECT_TRUE(named.contains("player") && named.contains("route/send")) << "the search finds nothing";
}

} // namespace
} // namespace quellan::standin
