/*
 * Answers players' requests about transporters and builds the record that describes one. The
 * handlers that change an existing transporter fetch it through owned, which refuses another
 * player's, while info and wholeFleet read those of any player. A change is made first and the
 * record built afterwards, so the answer shows the new state; only a sale answers with a plain
 * true. Routes themselves are checked and driven by driving::start, and prices, plugins and
 * licences are left to their own modules.
 */
#include "standin/game/Fleet.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "standin/game/Bonuses.h"
#include "standin/game/Driving.h"
#include "standin/game/Inventory.h"
#include "standin/game/Licences.h"
#include "standin/game/Research.h"
#include "standin/game/Traits.h"
#include "standin/game/Wallet.h"

namespace quellan::standin::fleet {
namespace {

constexpr int HOURS_IN_TREND = 4;

// A good of 0 means that the stop loads or unloads nothing, and it goes out as an empty Value
// instead of a number.
Value routeRecord(const Transporter& transporter) {
    const auto goodOrAbsent = [](int good) { return good != 0 ? Value(good) : Value(); };
    Value stops = Value::array();
    for (const Stop& stop : transporter.stops) {
        stops.push({{"locationId", stop.locationId},
                    {"load", goodOrAbsent(stop.load)},
                    {"unload", goodOrAbsent(stop.unload)}});
    }
    return {{"stops", stops}};
}

Value goodRecord(int good, int number) {
    return {{"goodType", good}, {"number", number}};
}

Value containerRecords(const Transporter& transporter) {
    Value list = Value::array();
    for (const auto& [good, number] : transporter.containers) {
        list.push(goodRecord(good, number));
    }
    return list;
}

// At least a minute counts as time on the route, so a route that has just begun neither divides by
// zero nor shows a huge rate. 500 earned in the first ten seconds gives 500 * 60 = 30000 an hour.
double revenuePerHour(const Realm& realm, const Transporter& transporter) {
    return std::floor(transporter.routeRevenue * HOUR / std::max(MINUTE, realm.now - transporter.routeStart));
}

// The result refers to the realm's own entry, so what a handler changes in it needs no storing
// back.
Transporter& owned(Realm& realm, const Player& player, int id) {
    Transporter& transporter = realm.transporter(id);
    require(transporter.playerId == player.id, Error::NOT_ALLOWED, "the transporter is another player's");
    return transporter;
}

Value info(Realm& realm, Player&, const Params& params) {
    return record(realm, realm.transporter(params.number("id")));
}

Value wholeFleet(Realm& realm, Player&, const Params& params) {
    Value list = Value::array();
    for (const Transporter* transporter : realm.fleetOf(realm.player(params.number("playerId")))) {
        list.push(record(realm, *transporter));
    }
    return list;
}

Value buy(Realm& realm, Player& player, const Params& params) {
    const int type = params.number("confType");
    const int locationId = realm.location(params.number("locationId")).id;
    const double price = traits::price(realm, player, type);
    // Bonus types take no place in the hangar: of ten transporters with two of a bonus type, eight
    // count.
    const double inHangar = std::ranges::count_if(
        realm.fleetOf(player), [](const Transporter* transporter) { return !traits::isBonusType(transporter->type); });
    require(research::unlocksType(realm, player, type), Error::NOT_RESEARCHED, "the type is not researched");
    // The count is taken before the purchase, so it must be below the limit: with a limit of 8,
    // seven let one more in and eight do not.
    require(inHangar < bonuses::attribute(realm, player, Attribute::TRANSPORTER_LIMIT), Error::ATTRIBUTE_VALUE_LIMIT,
            "the hangar is full");
    // The home colony needs no way to itself; for other places, an empty way over the player's own
    // network means that they cannot be reached.
    require(
        locationId == player.homeColony || !realm.map.findWay(player.homeColony, locationId, player.network).empty(),
        Error::NO_CONNECTION, "no own track leads there");
    // The charge follows all the checks, so a refused purchase costs nothing.
    wallet::charge(realm, player, Resource::MONEY, price);
    return record(realm, add(realm, player, type, locationId));
}

Value sell(Realm& realm, Player& player, const Params& params) {
    const int id = params.number("id");
    const Transporter& transporter = owned(realm, player, id);
    const double share = realm.tables.setting("transporter", "sellPriceFactor");
    // The price is worked out anew by the function that buy uses, and the share is taken from
    // that: a price of 2000 and a share of 0.5 bring 1000.
    wallet::grant(realm, player, Resource::MONEY, traits::price(realm, player, transporter.type) * share);
    inventory::add(realm, player, transporter.plugin);
    // This comes last because the reference above points into the entry that is erased; its type
    // and plugin must be read before.
    realm.transporters.erase(id);
    return true;
}

Value send(Realm& realm, Player& player, const Params& params) {
    Transporter& transporter = owned(realm, player, params.number("transporterId"));
    std::vector<Stop> stops;
    for (const Params& stop : params.records("stops")) {
        // The values are given by position, so their order has to match the fields of Stop.
        stops.push_back({stop.number("locationId"), stop.optionalNumber("load"), stop.optionalNumber("unload")});
    }
    // The stops are handed over unchecked, as start refuses a route that cannot be driven. The
    // list is moved and must not be used after this.
    driving::start(realm, transporter, std::move(stops));
    return record(realm, transporter);
}

Value repair(Realm& realm, Player& player, const Params& params) {
    Transporter& transporter = owned(realm, player, params.number("id"));
    // The costs are worked out from the transporter as it stands, so they must be charged before
    // its condition is set back.
    wallet::charge(realm, player, Resource::MONEY, traits::repairCosts(realm, transporter));
    transporter.condition = 1;
    return record(realm, transporter);
}

Value toggleBoost(Realm& realm, Player& player, const Params& params) {
    Transporter& transporter = owned(realm, player, params.number("id"));
    // The request carries no wanted state, so sending it twice brings back the first one.
    transporter.boost = !transporter.boost;
    return record(realm, transporter);
}

Value rename(Realm& realm, Player& player, const Params& params) {
    Transporter& transporter = owned(realm, player, params.number("id"));
    transporter.name = params.text("name");
    return record(realm, transporter);
}

Value installPlugin(Realm& realm, Player& player, const Params& params) {
    Transporter& transporter = owned(realm, player, params.number("id"));
    inventory::install(realm, player, params.number("fromSlot"), ItemType::TRANSPORTER, transporter.plugin);
    // The licences are assigned after the plugin has changed, here and in removePlugin, so that
    // the assignment sees the new equipment.
    licences::assign(realm, transporter);
    return record(realm, transporter);
}

Value removePlugin(Realm& realm, Player& player, const Params& params) {
    Transporter& transporter = owned(realm, player, params.number("id"));
    inventory::uninstall(realm, player, transporter.plugin);
    licences::assign(realm, transporter);
    return record(realm, transporter);
}

} // namespace

// Neither checks nor charges anything; buy does both before it calls this. The same id serves as
// key and as field, and the two must agree, because lookups and sell go by the key while the
// record sends the field. Equal places and equal times are what makes the transporter parked, and
// fields that are not named keep their defaults.
Transporter& add(Realm& realm, const Player& owner, int type, int locationId) {
    const int id = realm.newId();
    return realm.transporters[id] = {.id = id,
                                     .playerId = owner.id,
                                     .type = type,
                                     .from = locationId,
                                     .to = locationId,
                                     .departure = realm.now,
                                     .arrival = realm.now};
}

Value record(Realm& realm, const Transporter& transporter) {
    // The owner is looked up instead of taking the player who asks, so the upgrades shown are the
    // owner's even in another player's view.
    const Player& owner = realm.player(transporter.playerId);
    // Points in time pass through fromNow, and speed and hourly profit through rateOnClock; a new
    // field of either kind needs the same treatment, or it would not match the others.
    return {{"id", transporter.id},
            {"playerId", owner.id},
            {"typeId", transporter.type},
            {"name", transporter.name},
            {"active", true},
            {"from", transporter.from},
            {"to", transporter.to},
            {"started", realm.fromNow(transporter.departure)},
            {"arrives", realm.fromNow(transporter.arrival)},
            {"speed", realm.rateOnClock(traits::speed(realm, transporter))},
            {"boost", transporter.boost},
            {"restricted", traits::isRestricted(realm, transporter)},
            {"state", transporter.condition},
            {"repair", traits::repairCosts(realm, transporter)},
            {"loopRoute", routeRecord(transporter)},
            {"goods", containerRecords(transporter)},
            {"loadedGood", goodRecord(transporter.cargoGood, transporter.cargoAmount)},
            {"upgrades", Value::arrayOf(traits::upgrades(realm, owner, transporter.type))},
            {"inventory", inventory::slotRecords({transporter.plugin})},
            {"profitHour", realm.rateOnClock(revenuePerHour(realm, transporter))},
            {"profits", transporter.earnings.lastHours(realm.now, HOURS_IN_TREND)}};
}

void addRoutes(Routes& routes) {
    // Info and details share one handler, here and for the whole fleet, so both names give the
    // same answer.
    routes.add("transporter/info", info);
    routes.add("transporter/details", info);
    routes.add("transporter/player/info", wholeFleet);
    routes.add("transporter/player/details", wholeFleet);
    routes.add("player/buy/transporter", buy);
    routes.add("player/sell/transporter", sell);
    routes.add("route/send", send);
    routes.add("transporter/repair", repair);
    routes.add("transporter/boost", toggleBoost);
    routes.add("transporter/rename", rename);
    routes.add("transporter/item", installPlugin);
    routes.add("transporter/item/unequip", removePlugin);
}

} // namespace quellan::standin::fleet
