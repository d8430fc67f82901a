#include "StandinTest.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "standin/state/StateFile.h"

namespace quellan::standin {

Map smallMap() {
    Map map("small");
    map.addSite({.id = HOME});
    map.addSite({.id = OTHER_COLONY});
    for (const auto& [id, kind] : {std::pair(SALT_MINE, 1), {FOOD_FACTORY, 4}, {WATERWORKS, 5}, {AIR_SITE, 11}}) {
        map.addSite({.id = id, .kind = kind, .colonyId = HOME});
    }
    map.addTrack(WATERWORKS, SALT_MINE, 30);
    map.addTrack(SALT_MINE, HOME, 20);
    map.addTrack(HOME, FOOD_FACTORY, 40);
    map.addTrack(FOOD_FACTORY, OTHER_COLONY, 60);
    map.addTrack(HOME, AIR_SITE, 10);
    return map;
}

std::vector<Value> Visitor::take(Event event) {
    std::vector<Value> taken;
    std::erase_if(frames, [&](const Value& frame) {
        if (frame["ev"] == event) {
            taken.push_back(frame["data"]);
        }
        return frame["ev"] == event;
    });
    return taken;
}

StandinTest::StandinTest(const Options& options)
    : server(
          smallMap(), [this] { return clock; }, options) {}

Visitor& StandinTest::join(int colonyId) {
    const Value user = post(Service::Game, "user/start/anon", {{"locationId", colonyId}})["data"]["user"];
    Visitor& visitor = visitors.emplace_back(Visitor{.id = user["playerId"].toInt(), .token = user["token"].toText()});
    visitor.transporterId = ask(visitor, "transporter/player/info", {{"playerId", visitor.id}})[0]["id"].toInt();
    visitor.connection =
        server.connect([&](const std::string& frame) { visitor.frames.push_back(*Value::parse(frame)); });
    send(visitor, Event::LOGIN, {{"token", visitor.token}});
    return visitor;
}

Value StandinTest::post(Service service, const std::string& path, const Value& params, std::string_view token) {
    return *Value::parse(server.answer(service, path, token, params.toJson()).toJson());
}

Value StandinTest::ask(const Visitor& visitor, const std::string& path, const Value& params) {
    const Value answer = post(Service::Game, path, params, visitor.token);
    EXPECT_TRUE(answer["data"].truthy()) << path << ": " << answer.toJson();
    return answer["data"];
}

Error StandinTest::refusal(const Visitor& visitor, const std::string& path, const Value& params) {
    const std::string before = stateToText(server.realm());
    const Value answer = post(Service::Game, path, params, visitor.token);
    EXPECT_TRUE(stateToText(server.realm()) == before) << path << " changed the state";
    return Error{answer["error"]["code"].toInt()};
}

void StandinTest::send(const Visitor& visitor, Event event, const Value& data) {
    server.receive(visitor.connection, Value{{"ev", event}, {"data", data}}.toJson());
}

void StandinTest::wait(double seconds) {
    clock += seconds;
    server.catchUp();
}

double StandinTest::balance(const Visitor& visitor, Resource resource) {
    return server.realm().player(visitor.id).amount(resource);
}

void StandinTest::setBalance(const Visitor& visitor, double amount, Resource resource) {
    server.realm().player(visitor.id).resources[resource] = amount;
}

Value StandinTest::route(int transporterId, int from, int to, int good) {
    const Value load = {{"locationId", from}, {"load", good}, {"unload", nullptr}};
    const Value unload = {{"locationId", to}, {"load", nullptr}, {"unload", good}};
    return {{"transporterId", transporterId}, {"stops", Value::array({load, unload})}};
}

Value StandinTest::find(const Value& list, std::string_view key, int number) {
    const auto found = std::ranges::find(list.items(), Value(number), [&](const Value& item) { return item[key]; });
    return found != list.items().end() ? *found : Value();
}

} // namespace quellan::standin
