/*
 * Checks the estimate of a transporter's route, the scout that ranks possible routes, the search
 * for nearby locations and the poller that keeps locations current. The route tests share a small
 * world of three factories on a line joined by tracks, and change its prices, waiting times or the
 * transporter's state. Estimates arrive through an event and not as a return value, while the
 * scout answers directly. The poller test builds its own world and is driven by the clock.
 */
#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "game/manager/LocationManager.h"
#include "game/manager/ScoutManager.h"
#include "game/schedule/ScheduleEstimation.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/Factory.h"
#include "game/world/entities/Transporter.h"
#include "harness/game/EconomyTest.h"
#include "system/network/NetRequest.h"
#include "system/network/ServerManager.h"

namespace quellan::test {
namespace {

using Stops = std::vector<ScheduleEntry>;
constexpr GoodType SALTS = GoodType::SALTS;
constexpr GoodType WATER = GoodType::WATER;

/// The player's food factory 2 pays 30 for salts. The mine 1 and the waterworks 3 lie at costs 100 to either side.
struct Planning : EconomyTest {
    // The factories are members and so exist before the tracks are laid. Only the mine gets a
    // waiting time and only salts get a price; the tests with water rely on both being absent for
    // the waterworks.
    Planning() {
        addTrack(1, 2);
        addTrack(2, 3);
        TrackManager::instance().addUserLocation(2);
        mine.applyData({{"waitTimeResult", 60}});
        buyer.applyData(json(R"({"storage": [{"goodType": 1, "price": 30}]})"));
    }

    /// The figures that a route's estimate announces last, after a change if one is given; absent when there are none.
    Value estimate(
        Stops stops, const std::function<void()>& change = [] {}) {
        // The listener writes into this local variable, so the estimation is disposed of before
        // the function returns. Each event overwrites the last, and without an event the value
        // stays absent.
        Value figures;
        const auto estimation = make<ScheduleEstimation>(&transporter, std::make_shared<Stops>(std::move(stops)));
        estimation->addXEventListener(ScheduleEstimation::UPDATE_EVENT,
                                      Listener::unowned([&](XEvent& event) { figures = event.data; }));
        estimation->refresh();
        change();
        estimation->dispose();
        return figures;
    }

    Location& mine = addFactory(1, LocationType::SALT_MINE, -50);
    Location& buyer = addFactory(2, LocationType::FOOD_FACTORY, 0);
    Location& waterworks = addFactory(3, LocationType::WATERWORKS, 50);
    Transporter& transporter = addTransporter(100);
    ScoutManager& scout = ScoutManager::instance();
};

TEST_F(Planning, EstimatesARoundTrip) {
    // The time of 50 is 20 for driving and 30 for waiting, half the mine's waiting time of 60. A
    // trip carries 20 salts at 30 each, hence 600.
    EXPECT_EQ(estimate({{1, SALTS}, {2, NO_GOOD, SALTS}}),
              (Value{{"time", 50}, {"wait", 30}, {"revenue", 600 * 72}, {"amount", 20 * 72}}));
    // No location had to be fetched, unlike the waterworks further down.
    EXPECT_EQ(server.count("location"), 0);
}

TEST_F(Planning, TheEstimateFollowsItsLocationsAndItsTransporter) {
    const Stops route{{1, SALTS}, {2, NO_GOOD, SALTS}};
    const auto raisePrice = [&] { buyer.applyData(json(R"({"storage": [{"goodType": 1, "price": 40}]})")); };
    // The change comes after the first estimate, so the new figure shows that the estimation
    // listens to its locations: 20 salts at 40 make 800.
    EXPECT_EQ(estimate(route, raisePrice)["revenue"], 800 * 72);
    // Half the state doubles the driving from 20 to 40; the wait stays at 30.
    EXPECT_EQ(estimate(route, [&] { transporter.applyData({{"state", 0.5}}); })["time"], 40 + 30);
}

TEST_F(Planning, EstimatesAnUnsuitableGoodWithoutAPriceOrAKnownWait) {
    const Value figures = estimate({{3, WATER}, {2, NO_GOOD, WATER}});
    // Driving takes 40 here against 20 for salts, and 10 is added although the wait is given as 0.
    // The estimate does not hold back for the location's data, but it does ask the server for
    // location 3.
    EXPECT_EQ(figures["time"], 40 + 10);
    EXPECT_EQ(figures["wait"], 0);
    EXPECT_NEAR(figures["revenue"].toNumber(), 5 * 20 * 72, 1e-6);
    EXPECT_EQ(server.lastParams("location"), (Value{{"id", 3}}));
}

TEST_F(Planning, GivesNothingForAnOpenRouteOrATransporterThatCannotMove) {
    // The first route unloads salts that it loads nowhere; the second loads water that it unloads
    // nowhere.
    EXPECT_TRUE(estimate({{2, NO_GOOD, SALTS}}).isAbsent());
    EXPECT_TRUE(estimate({{1, SALTS}, {2, NO_GOOD, SALTS}, {3, WATER}}).isAbsent());

    transporter.applyData({{"state", 0}});
    EXPECT_TRUE(estimate({{1, SALTS}, {2, NO_GOOD, SALTS}}).isAbsent());
    EXPECT_TRUE(scout.getBestRoutes(transporter).empty());
}

TEST_F(Planning, TheScoutRanksRoutesByRevenue) {
    const std::vector<ScoutRoute> routes = scout.getBestRoutes(transporter);
    ASSERT_EQ(routes.size(), 2u);
    EXPECT_EQ(routes[0].producer, 1);
    EXPECT_EQ(routes[0].receiver, 2);
    EXPECT_DOUBLE_EQ(routes[0].revenue, 600 * 72);
    EXPECT_EQ(routes[1].goodType, WATER);
    EXPECT_DOUBLE_EQ(routes[1].time, 50);
    // The scout gives a good without a price no revenue, which puts it last.
    EXPECT_EQ(routes[1].revenue, 0);
}

TEST_F(Planning, TheScoutPassesOverFarProducersMetAfterANearOne) {
    // The distances 17 and 18 lie on either side of the limit: mine 11 is kept and mine 12
    // dropped. Mine 1 is much farther away and still listed, so the limit is no plain cut by
    // distance but depends on what was met before.
    for (const auto& [id, z] : {std::pair(10, 10), {11, 17}, {12, 18}}) {
        addFactory(id, LocationType::SALT_MINE, 0, z);
        addTrack(2, id);
        TrackManager::instance().addUserLocation(id);
    }
    std::vector<int> producers;
    for (const ScoutRoute& route : scout.getBestRoutes(transporter, {SALTS})) {
        producers.push_back(route.producer);
    }
    EXPECT_EQ(producers, (std::vector{10, 11, 1}));
}

TEST_F(Planning, NearbyLocationsAreOrderedByTheWayAlongTracks) {
    // Mine 10 is the nearest in a straight line but has no track, so it comes last. Mine 11 is
    // reached through the waterworks: 100 to get there and 80 back from 50 to 10 make 180.
    addFactory(10, LocationType::SALT_MINE, 0, 1);
    addFactory(11, LocationType::SALT_MINE, 10);
    addTrack(3, 11);
    const std::vector<NearbyLocation> nearby = ScoutManager::getNextLocations(2, SALTS);
    ASSERT_EQ(nearby.size(), 3u);
    EXPECT_EQ(nearby[0].wait, 60);
    EXPECT_EQ(nearby[1].distance, 180);
    // Tracks lead to mine 11, yet it does not count as connected; location 2 is the one added for
    // the user.
    EXPECT_FALSE(nearby[1].connected);
    EXPECT_EQ(nearby[2].locationId, 10);

    // With false the search looks for buyers of the good instead of its producers.
    EXPECT_EQ(ScoutManager::getNextLocations(1, SALTS, false).at(0).price, 30);
    EXPECT_EQ(ScoutManager::getNextLocations(11, SALTS, false).at(0).distance, 180) << "from outside the network";
    EXPECT_EQ(LocationManager::isGoodConnected(WATER), &waterworks);
    EXPECT_EQ(LocationManager::isConsumerConnected(GoodType::AIR), nullptr);
}

TEST_F(EconomyTest, ThePollerFetchesAShownLocationAtOnceAndThenHalfAMinuteAfterEachAnswer) {
    const Location& mine = addFactory(1, LocationType::SALT_MINE, 0);
    Location& field = addFactory(2, LocationType::FOOD_FACTORY, 9);
    LocationManager& poller = LocationManager::instance();
    server.answer("location/short", json(R"([{"id": 1, "xp": 5}, {"id": 2, "xp": 7}])"));
    // While answers are held back, the poller has asked twice after six seconds.
    server.hold("location/short");
    events.watch(poller, LocationManager::LOCATION_UPDATE, "update");
    poller.addRequest(mine);
    time.run(6000, 100);
    EXPECT_EQ(server.count("location/short"), 2);
    EXPECT_EQ(server.lastParams("location/short"), json(R"({"ids": [1]})"));

    server.release("location/short");
    time.run(29000, 100);
    EXPECT_EQ(mine.xp(), 5);
    EXPECT_EQ(events.take(), (Texts{"update", "update"}));
    EXPECT_EQ(server.count("location/short"), 2);
    // No third request came in the 29 seconds after the release; three seconds more bring it, so
    // the pause runs from the answer and not from the question.
    time.run(3000, 100);
    EXPECT_EQ(server.count("location/short"), 3);

    server.loseAnswers("location/short", 2);
    // The earlier answer listed this location as well, so its value is reset to make the coming 7
    // prove a new answer.
    field.applyData({{"xp", 0}});
    poller.addRequest(field);
    time.run(7000, 100);
    EXPECT_EQ(field.xp(), 7) << "a lost answer is asked for soon";

    server.makeUnreachable("location/short");
    server.makeUnreachable("location");
    // Twenty rounds over two unreachable addresses may leave at most two requests waiting.
    for (int i = 0; i < 20; ++i) {
        poller.addOneTimeRequest(field);
        field.updateData();
        time.run(1000, 100);
    }
    EXPECT_LE(ServerManager::instance().requests().size(), 2U) << "in an outage, the questions do not pile up";

    server.clearHistory();
    poller.removeRequest(mine);
    poller.removeRequest(field);
    time.run(200000, 1000);
    EXPECT_EQ(server.count("location/short"), 0);
}

} // namespace
} // namespace quellan::test
