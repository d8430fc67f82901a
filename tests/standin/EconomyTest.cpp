/*
 * Plays the economy through the same requests a client sends and compares the results with figures
 * worked out from earlier replies or from the tables: transport rounds, purchases, buildings,
 * research, investments, gifts and the end of a round. Times in replies count from the moment of
 * asking, so a test reads a duration, waits that long and then looks at the events and balances.
 * Expected values are read before the step that changes them. Most tests use StandinEconomy;
 * StandinAtSpeed repeats the timing checks late in a round on a much faster server.
 */
#include "StandinTest.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <iterator>
#include <map>
#include <set>
#include <tuple>
#include <utility>
#include <vector>

#include "standin/game/Round.h"

namespace quellan::standin {
namespace {

// Speed of the transporter each player starts with. The 40 units between HOME and FOOD_FACTORY
// take 40 / 1.6 = 25 seconds.
constexpr double MULE_SPEED = 1.6;
constexpr int MULE_CAPACITY = 5;

// The helpers send a new request on every call, so a value that must survive a later step has to
// be stored first.
class StandinEconomy : public StandinTest {
protected:
    Value info() { return ask(me, "transporter/info", {{"id", me.transporterId}}); }
    Value location(int id) { return ask(me, "location", {{"id", id}}); }
    // Also finds building types that are not built yet; those are listed with level 0.
    Value building(int type) { return find(ask(me, "building/player", {{"id", me.id}}), "confType", type); }
    // One entry in the list form that buying and selling containers share. The number is passed on
    // unchecked, so the refusal cases can send -1.
    static Value order(int good, int number) {
        return {{"list", Value::array({{{"goodType", good}, {"number", number}}})}};
    }
};

TEST_F(StandinEconomy, ARoundTakesAndEarnsWhatTheClientEstimates) {
    // The expected loading time is the wait the location shows, less a tenth.
    const double loading = location(FOOD_FACTORY)["waitTime"]["result"].toNumber() * (1 - 0.1);
    const double revenue = find(location(HOME)["storage"], "goodType", FOOD)["price"].toNumber() * MULE_CAPACITY;
    const double money = balance(me);

    const Value out = ask(me, "route/send", route(me.transporterId, FOOD_FACTORY, HOME, FOOD));
    EXPECT_EQ(out["to"], FOOD_FACTORY);
    EXPECT_EQ(out["arrives"], 40 / MULE_SPEED);
    // The first stop was sent with a load only, and the reply must not add an unload to it.
    EXPECT_FALSE(out["loopRoute"]["stops"][0].has("unload"));

    // Goes one second past the arrival at 25 seconds, so the transporter has reached the factory
    // and begun to load.
    wait(40 / MULE_SPEED + 1);
    const Value back = me.take(Event::TRANSPORTER_INFO).at(0);
    EXPECT_EQ(back, info());
    EXPECT_EQ(back["from"], FOOD_FACTORY);
    EXPECT_EQ(back["loadedGood"], (Value{{"goodType", FOOD}, {"number", MULE_CAPACITY}}));
    // Loading began a second ago, so the way back starts in the loading time less 1. It arrives 25
    // seconds after that.
    EXPECT_NEAR(back["started"].toNumber(), loading - 1, 1e-9);
    EXPECT_NEAR(back["arrives"].toNumber(), loading - 1 + 40 / MULE_SPEED, 0.01);

    // The small extra covers the tolerance allowed for the arrival time above.
    wait(back["arrives"].toNumber() + 0.01);
    EXPECT_EQ(me.take(Event::TRANSPORTER_EARN).at(0)["revenue"], revenue);
    // The event carries the new total, not the amount gained.
    EXPECT_EQ(me.take(Event::PLAYER_RESOURCES).at(0)[0], (Value{{"id", 1}, {"value", money + revenue}}));
    EXPECT_EQ(ask(me, "location/transports", {{"locationId", HOME}, {"goodType", FOOD}})[0]["amount"], MULE_CAPACITY);
}

TEST_F(StandinEconomy, LegsAreSingleOwnTracksThatEndInTheFuture) {
    // Two licences limit the load to 2 units although the transporter could carry 5; the amount
    // earned at the end shows it.
    ask(me, "player/buy/container", order(WATER, 2));
    const Value far = route(me.transporterId, WATERWORKS, HOME, WATER);
    EXPECT_EQ(refusal(me, "route/send", far), Error::NO_CONNECTION);
    const double money = balance(me);
    // The track to the waterworks runs through the salt mine, so the route is refused until the
    // mine is bought.
    ask(me, "player/buy/location", {{"locationId", SALT_MINE}});
    EXPECT_EQ(balance(me), money - 680);

    ask(me, "route/send", far);
    // A set, because the 700 sampled seconds pass over the same legs repeatedly and only the
    // distinct ones matter.
    std::set<std::pair<int, int>> legs;
    for (int step = 0; step < 100; ++step) {
        wait(7);
        const Value record = info();
        legs.emplace(record["from"].toInt(), record["to"].toInt());
        // A leg that has ended must already have been replaced by the next one, so the remaining
        // time may never reach zero.
        ASSERT_GT(record["arrives"].toNumber(), 0);
    }
    // The route names two stops, yet the transporter reports each track on its own, with the mine
    // as a stage in both directions.
    EXPECT_EQ(legs, (std::set<std::pair<int, int>>{
                        {HOME, SALT_MINE}, {SALT_MINE, WATERWORKS}, {WATERWORKS, SALT_MINE}, {SALT_MINE, HOME}}));
    EXPECT_EQ(me.take(Event::TRANSPORTER_EARN).at(0)["amount"], 2) << "one unit for each licence";
}

TEST_F(StandinEconomy, ATransporterSentToParkEndsItsLegAndTellsWatchersOfEach) {
    Visitor& watcher = join();
    ask(me, "route/send", route(me.transporterId, FOOD_FACTORY, HOME, FOOD));
    // Five of the 25 seconds have passed, so the new order arrives in mid-leg. The reply still
    // names the factory, because a leg cannot be cut short.
    wait(5);
    const Value stops = Value::array({{{"locationId", SALT_MINE}}});
    EXPECT_EQ(ask(me, "route/send", {{"transporterId", me.transporterId}, {"stops", stops}})["to"], FOOD_FACTORY);
    for (int second = 0; second < 100; ++second) {
        wait(1);
    }
    std::vector<std::pair<int, int>> legs;
    for (const Value& record : watcher.take(Event::TRANSPORTER_INFO)) {
        legs.emplace_back(record["from"].toInt(), record["to"].toInt());
    }
    // The order counts here and each leg may appear once. The last record, with the same place at
    // both ends, is the parked transporter.
    EXPECT_EQ(legs,
              (std::vector<std::pair<int, int>>{{FOOD_FACTORY, HOME}, {HOME, SALT_MINE}, {SALT_MINE, SALT_MINE}}));
    // Leaving the food route must free the licences it held.
    EXPECT_EQ(find(ask(me, "player/containers"), "goodType", FOOD)["used"], 0);
}

TEST_F(StandinEconomy, BoostWearsATransporterOutAndTheBankLimitsEarnings) {
    EXPECT_EQ(ask(me, "transporter/boost", {{"id", me.transporterId}})["speed"], MULE_SPEED * 1.5);
    ask(me, "route/send", route(me.transporterId, FOOD_FACTORY, HOME, FOOD));
    wait(10 * HOUR);
    // Ten hours of boosted driving must bring the balance exactly to the value of attribute 4 and
    // not beyond it.
    const double limit = find(ask(me, "player")["attributes"], "typeId", 4)["value"].toNumber();
    EXPECT_EQ(balance(me), limit);
    EXPECT_LT(info()["state"].toNumber(), 0.5);
    EXPECT_GT(ask(me, "player/profits")["profits"][1].toNumber(), 0);

    // The price is read before the repair, because it follows from the worn state that the repair
    // resets.
    const double costs = info()["repair"].toNumber();
    EXPECT_EQ(ask(me, "transporter/repair", {{"id", me.transporterId}})["state"], 1);
    EXPECT_EQ(balance(me), limit - costs);
}

TEST_F(StandinEconomy, WhatCannotBeDoneIsRefusedWithItsCode) {
    const Visitor& other = join();
    const int mine = me.transporterId;
    // With only 400, the codes also fix the order of the checks. Type 1 at HOME fails for lack of
    // money, but at OTHER_COLONY it fails on the connection, and type 2 fails on research.
    setBalance(me, 400);
    // All cases run against the same realm. They can share it because each one must be refused; a
    // case that succeeded could change the outcome of those after it.
    const std::tuple<const char*, Value, Error> cases[] = {
        {"player/buy/transporter", {{"confType", 1}, {"locationId", HOME}}, Error::NOT_ENOUGH_RESOURCES},
        {"player/buy/transporter", {{"confType", 2}, {"locationId", HOME}}, Error::NOT_RESEARCHED},
        {"player/buy/transporter", {{"confType", 101}, {"locationId", HOME}}, Error::NOT_RESEARCHED},
        {"player/buy/transporter", {{"confType", 1}, {"locationId", OTHER_COLONY}}, Error::NO_CONNECTION},
        {"player/sell/transporter", {{"id", other.transporterId}}, Error::NOT_ALLOWED},
        {"player/buy/container", order(SALTS, 1), Error::NOT_ENOUGH_RESOURCES},
        {"player/buy/container", order(SALTS, -1), Error::WRONG_PARAMS},
        {"player/buy/container", order(13, 1), Error::NOT_ALLOWED},
        {"player/sell/container", order(FOOD, 6), Error::NOT_ENOUGH_RESOURCES},
        {"route/send", route(mine, SALT_MINE, HOME, SALTS), Error::NOT_ENOUGH_RESOURCES},
        {"route/send", route(mine, SALT_MINE, HOME, FOOD), Error::WRONG_PARAMS},
        {"route/send", route(mine, FOOD_FACTORY, FOOD_FACTORY, FOOD), Error::WRONG_PARAMS},
        {"route/send", route(mine, FOOD_FACTORY, AIR_SITE, FOOD), Error::LOCATION_INACTIVE},
        {"player/item/equip", {{"fromSlot", 0}, {"targetSlot", 0}}, Error::WRONG_ITEM_TYPE},
        {"player/item/destroy", {{"fromSlot", 1}}, Error::ITEM_NOT_AVAILABLE},
        {"player/home", {{"colonyId", OTHER_COLONY}}, Error::NO_CONNECTION},
        {"player/research", {{"techId", 21}}, Error::NOT_RESEARCHED},
        {"player/research", {{"techId", 510}}, Error::NOT_ALLOWED},
        {"building/create", {{"buildingType", 6}, {"hotspot", 1}}, Error::HOTSPOT_ALREADY_USED},
        {"building/create", {{"buildingType", 6}, {"hotspot", 8}}, Error::NOT_ENOUGH_RESOURCES},
        {"building/upgrade", {{"buildingType", 7}}, Error::UPGRADE_NOT_POSSIBLE},
        {"building/destroy", {{"buildingType", 1}}, Error::NOT_ALLOWED},
        {"building/production/collect", {{"playerId", me.id}, {"buildingType", 4}}, Error::NOTHING_TO_COLLECT},
        {"building/production/finish", {{"playerId", other.id}, {"buildingType", 4}}, Error::NOT_ALLOWED},
        {"location/invest", {{"locationId", WATERWORKS}}, Error::NO_CONNECTION},
        {"shop/buy", {{"itemId", 10003}}, Error::NOT_ENOUGH_RESOURCES},
        {"shop/buy", {{"itemId", 10008}}, Error::ITEM_NOT_AVAILABLE},
        {"lottery/play", {{"value", 1}, {"allowTritium", false}}, Error::NOT_ENOUGH_RESOURCES},
    };
    for (const auto& [path, params, error] : cases) {
        // Path and parameters are added to the message, since all cases report from this one line.
        EXPECT_EQ(refusal(me, path, params), error) << path << params.toJson();
    }
}

TEST_F(StandinEconomy, TheHangarHoldsMoreOnceItsUpgradeHasEnded) {
    const Value mule = {{"confType", 1}, {"locationId", HOME}};
    setBalance(me, 20000);
    // With the transporter me already owns, two purchases fill three places, so the next is
    // refused. The upgrade raises the limit to 4.
    ask(me, "player/buy/transporter", mule);
    ask(me, "player/buy/transporter", mule);
    EXPECT_EQ(refusal(me, "player/buy/transporter", mule), Error::ATTRIBUTE_VALUE_LIMIT);

    const double seconds = ask(me, "building/upgrade", {{"buildingType", 1}})["upTime"].toNumber();
    // Without a plus account a second upgrade cannot run beside the first.
    EXPECT_EQ(refusal(me, "building/upgrade", {{"buildingType", 3}}), Error::PLUSACCOUNT_NEEDED);
    wait(seconds - 0.5);
    // Half a second is left and shows as 1, so the time is rounded up and does not read as
    // finished too early.
    EXPECT_EQ(building(1)["upTime"], 1);
    wait(0.5);
    EXPECT_EQ(me.take(Event::BUILDING_UPGRADE).size(), 1);
    EXPECT_EQ(find(me.take(Event::PLAYER_ATTRIBUTES).at(0), "typeId", 1)["value"], 4);
    ask(me, "player/buy/transporter", mule);
}

TEST_F(StandinEconomy, ABuildingIsBuiltProducesAndIsTornDown) {
    // One set of parameters for the whole life of the building, from creating it to tearing it
    // down.
    const Value refinery = {{"buildingType", 8}, {"hotspot", 6}, {"playerId", me.id}};
    // Kept as the reference: cancelling the construction and destroying the finished building must
    // both lead back to exactly this record.
    const Value unbuilt = building(8);
    EXPECT_EQ(unbuilt["level"], 0);
    EXPECT_EQ(unbuilt["hotspot"], 0);

    const double money = balance(me);
    ask(me, "building/create", refinery);
    EXPECT_EQ(ask(me, "building/upgrade/cancel", refinery), unbuilt);
    // Cancelling pays back the full price.
    EXPECT_EQ(balance(me), money);

    wait(ask(me, "building/create", refinery)["upTime"].toNumber());
    wait(building(8)["prodTime"].toNumber());
    // Other buildings may finish production during the waits, so only the latest event is checked.
    EXPECT_EQ(me.take(Event::PRODUCTION_DONE).back()["confType"], 8);
    const double points = balance(me, Resource::POINTS);
    const Value harvest = ask(me, "building/production/collect", refinery);
    // The amount reported as collected has to match both the announced reward and the real gain in
    // points.
    EXPECT_EQ(harvest["collected"]["value"], harvest["building"]["productions"]["current"]["reward"]);
    EXPECT_EQ(harvest["collected"]["value"], balance(me, Resource::POINTS) - points);

    ask(me, "building/production/finish", refinery);
    ask(me, "building/upgrade", refinery);
    EXPECT_EQ(ask(me, "building/upgrade/quicken", refinery)["level"], 2);
    // The steps above take 5 and 2 from the 50 premium at the start, which leaves 43.
    EXPECT_EQ(balance(me, Resource::PREMIUM), 50 - 5 - 2);
    EXPECT_EQ(ask(me, "building/destroy", refinery), unbuilt);
}

TEST_F(StandinEconomy, ResearchAccruesToItsLimitAndUpgradesTheFleet) {
    ask(me, "player/research", {{"techId", 11}});
    EXPECT_EQ(info()["upgrades"], Value::array({0}));
    const Value state = ask(me, "player/research", {{"techId", 20}});
    EXPECT_EQ(find(state["techs"], "techId", 20)["points"], 2);
    // The points at hand are spent, so the same research is refused until nextRP has passed.
    EXPECT_EQ(refusal(me, "player/research", {{"techId", 20}}), Error::WRONG_PARAMS);

    wait(state["nextRP"].toNumber());
    EXPECT_GT(ask(me, "player/research", {{"techId", 20}})["nextRP"].toNumber(), 0);
    // This type is refused as not researched in the refusal cases; the research above opens it.
    ask(me, "player/buy/transporter", {{"confType", 2}, {"locationId", HOME}});
    // A day is long enough to reach the cap, so the balance must equal the limit in attribute 2.
    wait(DAY);
    EXPECT_EQ(find(ask(me, "player")["attributes"], "typeId", 2)["value"], balance(me, Resource::RESEARCH));
}

TEST_F(StandinEconomy, APluginSpeedsItsTransporterAndSurvivesTheSale) {
    const Value fitted = ask(me, "transporter/item", {{"id", me.transporterId}, {"fromSlot", 0}, {"targetSlot", 0}});
    EXPECT_GT(fitted["speed"].toNumber(), MULE_SPEED);
    // Item 0 marks the slot as empty: the plugin was moved, not copied.
    EXPECT_EQ(ask(me, "player")["inventory"]["slots"][0]["item"], 0);
    const double money = balance(me);
    ask(me, "player/sell/transporter", {{"id", me.transporterId}});
    // A sale returns a quarter of 2500, which is 625.
    EXPECT_EQ(balance(me), money + 2500.0 / 4);
    // The plugin goes back to the inventory with the record it had inside the transporter.
    EXPECT_EQ(ask(me, "player")["inventory"]["slots"][0], fitted["inventory"]["slots"][0]);
}

TEST_F(StandinEconomy, TwoPlayersBuildAFactoryAndInvestingShortensTheWaitAsPromised) {
    const Value share = {{"locationId", AIR_SITE}, {"amount", 2000}};
    ask(me, "location/build", share);
    // One share is not enough. The second player's equal share completes the factory and raises it
    // to level 1.
    EXPECT_EQ(location(AIR_SITE)["level"], 0);
    EXPECT_EQ(ask(join(), "location/build", share)["investors"].size(), 2);
    EXPECT_EQ(location(AIR_SITE)["level"], 1);
    EXPECT_TRUE(find(location(HOME)["storage"], "goodType", 12).isSet()) << "the colony takes its air";
    // A factory that has just been built takes no investment for a while.
    EXPECT_EQ(refusal(me, "location/invest", share), Error::INVEST_IS_BLOCKED);

    for (const int factory : {SALT_MINE, FOOD_FACTORY}) {
        if (factory == FOOD_FACTORY) { // which the guild then leads
            const Value emblem = {{"layers", Value::array({0, 1, 2})}, {"colors", Value::array({1, 2, 3})}};
            ask(me, "guild/create", {{"name", "Haulers"}, {"desc", "-"}, {"emblem", emblem}});
        }
        // The offer is read before investing, as it is the promise that the amount and the shorter
        // wait are measured against.
        const Value offer = ask(me, "location/investments", {{"id", factory}});
        const double before = location(factory)["waitTime"]["result"].toNumber();
        EXPECT_EQ(ask(me, "location/invest", {{"locationId", factory}})["investors"][0]["amount"], offer["nextInvest"]);
        EXPECT_GT(offer["nextTimeBonus"].toNumber(), 0);
        EXPECT_EQ(location(factory)["waitTime"]["result"], before - offer["nextTimeBonus"].toNumber());
    }
}

TEST_F(StandinEconomy, GiftsComeOnce) {
    ask(me, "lottery/freeticket");
    // The second request is answered without an error but adds no ticket.
    ask(me, "lottery/freeticket");
    EXPECT_EQ(balance(me, Resource::TICKETS), 1);

    const double money = balance(me);
    ask(me, "player/tutorial/mark", {{"tutorial", 3}});
    // Marking again raises the count to 2, while the 1000 is paid only for the first time.
    EXPECT_EQ(ask(me, "player/tutorial/mark", {{"tutorial", 3}})[0], (Value{{"tutorial", 3}, {"count", 2}}));
    EXPECT_EQ(balance(me), money + 1000);

    ask(me, "shop/buy", {{"itemId", 10002}});
    EXPECT_EQ(me.take(Event::PLAYER_UPDATE).at(0)["plusAccount"], 3 * DAY);
    EXPECT_EQ(find(ask(me, "shop/items"), "item", 10002)["canBuy"], false);
}

TEST_F(StandinEconomy, TheLotteryGivesEveryKindOfPrizeAndTheUniqueOnesOnce) {
    // Enough tickets for every play, because paying with tritium is switched off.
    setBalance(me, 600, Resource::TICKETS);
    std::map<int, int> won;
    for (int play = 0; play < 600; ++play) {
        ++won[ask(me, "lottery/play", {{"value", 3}, {"allowTritium", false}})["prizeType"].toInt()];
    }
    // The size has to be checked first, since reading a missing key with the index operator would
    // add it to the map.
    EXPECT_EQ(won.size(), 9);
    EXPECT_EQ(won[7], 2) << "the hangar annex and the snow machine";
    EXPECT_EQ(won[9], 1);
}

TEST_F(StandinEconomy, EveryFactoryCanBeSuppliedInItsEra) {
    const Tables& tables = server.realm().tables;
    std::set<int> made;
    for (int era = 0; era <= tables.setting("misc", "lastEra"); ++era) {
        std::set<int> needed;
        for (const auto& [kind, factory] : tables.factories()) {
            // Counts factories of earlier eras too, as they keep running. For a good of era 2, no
            // factory may need it in eras 0 and 1, and one must make it from era 2 on.
            if (factory["era"].toInt() <= era) {
                std::ranges::copy(factory["output"].toInts(), std::inserter(made, made.end()));
                std::ranges::copy(factory["input"].toInts(), std::inserter(needed, needed.end()));
            }
        }
        for (const Value& good : tables.all()["goods"].items()) {
            const int id = good["id"].toInt();
            EXPECT_TRUE(good["era"].toInt() <= era ? made.contains(id) : !needed.contains(id)) << id << " in " << era;
        }
    }
}

class StandinAtSpeed : public StandinTest {
protected:
    // Starting in era 6 leaves one more era before the endgame, which keeps the run to the end of
    // the round short.
    StandinAtSpeed() : StandinTest({.era = 6, .neighbours = 3, .speed = 1000}) {}
};

TEST_F(StandinAtSpeed, ALegTakesWhatTheTablesPromiseAtTheUsualKilometresPerHour) {
    constexpr int SPEED_PLUGIN = 101;
    const Value tables = ask(me, "config/data");
    double speed = find(find(tables["transporters"], "id", 1)["attributes"], "id", 1)["value"].toNumber();
    // The table speed is scaled for the faster server, and the factor must lead back to the usual
    // 1.6 * 50 = 80.
    EXPECT_NEAR(speed * tables["config"]["speedFactor"].toNumber(), MULE_SPEED * 50, 1e-6);
    // Adds the plugin's bonus from the tables; other items add 0.
    for (const Value& entry : find(tables["items"], "itemType", 2)["items"].values()) {
        speed += entry["item"]["id"] == SPEED_PLUGIN ? entry["item"]["upgrades"][0]["mod"]["add"].toNumber() : 0;
    }

    ask(me, "transporter/item", {{"id", me.transporterId}, {"fromSlot", 0}});
    const Value out = ask(me, "route/send", route(me.transporterId, FOOD_FACTORY, HOME, FOOD));
    EXPECT_NEAR(out["speed"].toNumber(), speed, 1e-6);
    // The scaled speed applies directly to the same 40 units of track.
    EXPECT_NEAR(out["arrives"].toNumber(), 40 / speed, 1e-6);
}

TEST_F(StandinAtSpeed, TheRoundRunsToItsEndWhenTheStateSaysSo) {
    const Value days = ask(me, "config/data")["settings"]["misc"];
    const Value state = ask(me, "config/state");
    EXPECT_EQ(state["era"], 6);
    // Era 6 is the seventh, counted from 0, so it ends seven era lengths after the start.
    EXPECT_NEAR(state["nextEra"].toNumber(), state["startTime"].toNumber() + 7 * days["eraLengthDays"].toNumber() * DAY,
                1);

    server.realm().transporters.clear(); // Three weeks of driving would take too long.
    wait(state["nextEra"].toNumber());
    EXPECT_EQ(me.take(Event::ERA_CHANGED).size(), 1);
    EXPECT_EQ(ask(me, "message/player", {{"seconds", 100}, {"count", 1}})[0]["mainType"], 5);
    // Asked again, because the era change has set a new end time. Passing that one starts the
    // endgame.
    wait(ask(me, "config/state")["nextEra"].toNumber());
    EXPECT_EQ(me.take(Event::ENDGAME_STARTED).size(), 1);
    // Once the endgame runs, no new guest may join.
    EXPECT_EQ(post(Service::Game, "user/start/anon", {{"locationId", HOME}})["error"]["code"], Error::NOT_ALLOWED);
    wait(days["endgameLengthDays"].toNumber() * DAY + 1);
    EXPECT_EQ(me.take(Event::GAME_ENDED).size(), 1);

    const Value last = ask(me, "config/state");
    EXPECT_EQ(last["hasEnded"], true);
    // The ticks must stay positive after the end, so a client counting down to them never gets a
    // time in the past.
    EXPECT_GT(last["nextLocationTick"].toInt(), 0);
    EXPECT_GT(last["nextScoreTick"].toInt(), 0);
}

TEST_F(StandinEconomy, NothingEarnsAfterTheEndAndTheNextStartBeginsTheNextRound) {
    const Value account = post(Service::Account, "user/create", {{"password", "secret"}})["data"];
    const Value start = {{"locationId", HOME}, {"token", account["token"]}};
    EXPECT_TRUE(post(Service::Game, "user/start/user", start).has("data"));
    ask(me, "route/send", route(me.transporterId, FOOD_FACTORY, HOME, FOOD));
    wait(DAY);
    // Shows that the route does earn, without which the silence after the end would prove nothing.
    EXPECT_FALSE(me.take(Event::TRANSPORTER_EARN).empty());

    round::jumpToStage(server.realm(), Stage::Ended);
    // A copy, so it keeps the amounts from the moment the round ended.
    const auto wealth = server.realm().player(me.id).resources;
    me.frames.clear();
    wait(2 * DAY);
    EXPECT_EQ(server.realm().player(me.id).resources, wealth);
    EXPECT_TRUE(me.take(Event::TRANSPORTER_EARN).empty());

    // A second server takes over the ended realm, as a restart would, and must open a fresh round
    // from it.
    Server next(
        smallMap(), [] { return 0; }, {}, server.realm());
    // The fixture's post speaks to the old server, so this asks the new one. Answers pass through
    // JSON text, as they would for a client.
    const auto request = [&](Service service, const char* path, const Value& params) {
        return *Value::parse(next.answer(service, path, "", params.toJson()).toJson());
    };
    const Value listed = request(Service::Master, "servers", {{"userId", account["_id"]}})["data"]["servers"][0];
    EXPECT_EQ(listed["hasEnded"], false);
    EXPECT_EQ(listed["lastTimeActive"], 0);
    // The old round's player token is void, while the account token still starts a player in the
    // new round.
    EXPECT_EQ(request(Service::Game, "user/login", {{"token", me.token}})["error"]["code"], Error::UNAUTHORIZED);
    const Value player = request(Service::Game, "user/start/user", start)["data"]["player"];
    EXPECT_FALSE(server.realm().players.contains(player["id"].toInt())) << "old ids would mean somebody else";
}

} // namespace
} // namespace quellan::standin
