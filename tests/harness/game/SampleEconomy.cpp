/*
 * Sets up a small economy with fixed tables, and helpers that add factories, tracks and
 * transporters to it. The constructor applies the configuration before it touches the
 * TransporterManager, then empties the server's history, so a test sees only the requests it
 * causes itself.
 */
#include "harness/game/SampleEconomy.h"

#include <string_view>
#include <utility>

#include "game/config/ConfigUtil.h"
#include "game/data/TransporterView.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Factory.h"
#include "game/world/entities/Transporter.h"
#include "harness/game/TestMap.h"

namespace quellan::test {
namespace {

// Holds no transporters; configuration() adds them. Item 7 has no upgrades, and factory 4 takes
// both goods and makes none.
constexpr std::string_view TABLES = R"({
  "config": {"speedFactor": 40, "distanceFactor": 1},
  "goods": [{"id": 1, "groupType": 1, "level": 1, "era": 0}, {"id": 5, "groupType": 2, "level": 2, "era": 1}],
  "factories": [{"id": 1, "input": [], "output": [1]}, {"id": 5, "input": [], "output": [5]},
                {"id": 4, "input": [1, 5], "output": []}],
  "techs": [{"id": 10, "transporter": 1, "points": 5},
            {"id": 11, "upgrade": {"transporter": 1, "upgrade": 0}, "points": 10},
            {"id": 12, "upgrade": {"transporter": 1, "upgrade": 1}, "points": 20}],
  "items": [
    {"itemType": 2, "items": [
      {"item": {"id": 5, "rarity": 1, "level": 9, "upgrades": [{"attribute": 2, "mod": {"add": 2, "factor": 0.1}}]}},
      {"item": {"id": 6, "rarity": 2, "level": 1, "upgrades": [{"attribute": 1, "mod": {"add": 0.2}},
                                                               {"attribute": 3, "mod": {"factor": -0.1}}]}},
      {"item": {"id": 7, "rarity": 1, "level": 9}}]},
    {"itemType": 3, "items": [
      {"item": {"id": 8, "attMods": [{"typeId": 1, "mod": {"add": 2}}, {"typeId": 6, "mod": {"add": 10}},
                                     {"typeId": 2, "mod": {"add": 0, "factor": 0.1}}]}}]},
    {"itemType": 4, "items": [{"item": {"id": 10000, "name": 3}}]}]
})";

// The pattern for all three types, without the id and era that configuration() fills in. Attribute
// 2 is upgraded twice, by the first and the third entry.
constexpr std::string_view TRANSPORTER_TYPE = R"({
  "costs": [{"value": 10001}], "goodGroupTypes": [1],
  "attributes": [{"id": 1, "value": 10}, {"id": 2, "value": 20}, {"id": 4, "value": 0.5}],
  "upgrades": [{"attribute": 2, "mod": {"add": 5, "factor": 0.5}}, {"attribute": 1, "mod": {"add": 1}},
               {"attribute": 2, "mod": {"add": 3}}]
})";

} // namespace

Value SampleEconomy::configuration() {
    Value tables = Value::parse(TABLES).value();
    // The first pair is spelled out to give the bare ones their type. The pattern is parsed anew
    // each time, so the types differ only in id and era: 2, 4 and 7.
    for (const auto& [id, era] : {std::pair(WHEELED, 2), {HOVERING, 4}, {FLYING, 7}}) {
        tables.edit("transporters").push(Value::parse(TRANSPORTER_TYPE)->set("id", id).set("era", era));
    }
    return tables;
}

SampleEconomy::SampleEconomy() {
    ProfileManager::instance().setId(PLAYER);
    ConfigUtil::applyData(configuration());
    // Called only so that the manager exists before settle(); whatever it asks the server by then
    // is gone from the history too.
    TransporterManager::instance();
    server.settle();
    server.clearHistory();
}

Location& SampleEconomy::addFactory(int id, LocationType type, double x, double z) {
    // The qualifier is needed, since the member of the same name hides the free function.
    Factory& factory = test::addFactory(id, type, x, z);
    factory.setLevel(1);
    return factory;
}

Track& SampleEconomy::addTrack(int from, int to) {
    Track& track = test::addTrack(from, to);
    // Measuring the curve is only nearly exact.
    track.setCosts(TrackCurve::TRACK_LENGTH_FACTOR * distance(track.start(), track.end()));
    return track;
}

Transporter& SampleEconomy::addTransporter(int id, const Value& record) {
    Value data = {{"id", id}, {"typeId", WHEELED}, {"state", 1}};
    // The record is laid over the defaults, so its keys win: {"state", 3} changes the state and
    // leaves the type WHEELED. An id in the record would replace the argument as well.
    for (const auto& [key, value] : record.members()) {
        data.set(key, value);
    }
    return *TransporterManager::instance().view()->createTransporter(data);
}

} // namespace quellan::test
