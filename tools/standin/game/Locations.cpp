/*
 * Answers requests about locations: it builds their records, lists the colonies to choose from,
 * ranks who carried most to a place, and connects places to a player's network. addRoutes binds a
 * handler to each path, and the two location handlers share record, which adds different fields
 * for colonies and for other sites. connect is where a network grows, and isAccessible reads that
 * same network. residents serves the records here as well as the colony ranking.
 */
#include "standin/game/Locations.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>
#include <string_view>
#include <utility>
#include <vector>

#include "standin/game/Bonuses.h"
#include "standin/game/Economy.h"
#include "standin/game/Investments.h"
#include "standin/game/WaitTime.h"
#include "standin/game/Wallet.h"

namespace quellan::standin::locations {
namespace {

// The y of the record is the site's z, so a place on the map is given by x and z.
Value positionOf(const Site& site) {
    return {{"x", site.x}, {"y", site.z}};
}

// A good for which the location has no stock entry gets no record at all, rather than one with an
// amount of zero.
Value storageRecords(Realm& realm, const Location& location, const Player& player) {
    Value list = Value::array();
    for (const auto& [good, stock] : location.stocks) {
        list.push({{"goodType", good},
                   {"price", economy::price(realm, location, player, good)},
                   {"number", stock.amount},
                   {"delta", stock.delta}});
    }
    return list;
}

/// Prices and waiting times are the player's own, with all bonuses.
Value record(Realm& realm, const Location& location, const Player& player) {
    // What stays fixed, such as position and kind, comes from the map's site; level, stock and
    // guild shares come from the location.
    const Site& site = realm.map.site(location.id);
    Value record = {{"id", site.id},
                    {"pos", positionOf(site)},
                    {"colId", site.colonyId},
                    {"locationType", site.kind},
                    {"level", location.level},
                    {"xp", location.xp},
                    {"xpAdded", location.xpAdded},
                    {"built", realm.wholeFromNow(location.builtAt)},
                    {"capacity", std::floor(economy::capacity(realm, location))},
                    {"storage", storageRecords(realm, location, player)},
                    {"guildId", location.leadingGuild},
                    {"leaderGuildShare", investments::shareOfGuild(realm, location, location.leadingGuild)},
                    {"myGuildShare", investments::shareOfGuild(realm, location, player.guildId)}};
    // A colony leaves here with its own fields. The fields for investments and waiting time below
    // belong to the other sites alone.
    if (site.isColony()) {
        return record.set("maxLevel", economy::maxColonyLevel(realm))
            .set("activePlayers", residents(realm, site.id))
            .set("primary", Value::arrayOf(location.primary));
    }
    return record.set("buildAmount", investments::step(realm))
        .set("buildCount", investments::BUILDERS_NEEDED)
        .set("waitTime", WaitTime::at(realm, location, player).record(realm));
}

Value one(Realm& realm, Player& player, const Params& params) {
    return record(realm, realm.location(params.number("id")), player);
}

Value several(Realm& realm, Player& player, const Params& params) {
    Value list = Value::array();
    // Unknown ids are passed over instead of failing the request, so the answer can be shorter
    // than the list asked for. An id given twice is answered twice.
    for (const int id : params.numbers("ids")) {
        if (realm.locations.contains(id)) {
            list.push(record(realm, realm.location(id), player));
        }
    }
    return list;
}

Value colonyChoice(Realm& realm, const Params&, std::string_view) {
    Value colonies = Value::array();
    for (const int id : realm.map.colonies()) {
        // The size is read before the push, so the first colony gets the name 1, the second 2, in
        // the order of the map's colonies.
        colonies.push({{"id", id},
                       {"colName", colonies.size() + 1},
                       {"active", true},
                       {"pos", positionOf(realm.map.site(id))},
                       {"players", residents(realm, id)}});
    }
    return {{"colonies", colonies}, {"full", realm.tables.setting("misc", "colonyFullFlag")}};
}

Value transports(Realm& realm, Player&, const Params& params) {
    const auto& byGood = realm.location(params.number("locationId")).transports;
    // It stays empty when nobody has carried the good here, and the answer is then an empty list.
    std::vector<std::pair<int, int>> ranked;
    if (const auto found = byGood.find(params.number("goodType")); found != byGood.end()) {
        ranked.assign(found->second.begin(), found->second.end());
    }
    // Largest amount first. Equal amounts keep their earlier order and still get different ranks:
    // 5, 9 and 5 for players 1, 2 and 3 give the order 2, 1, 3 with ranks 1 to 3.
    std::ranges::stable_sort(ranked, std::greater(), &std::pair<int, int>::second);
    Value list = Value::array();
    for (const auto& [playerId, amount] : ranked) {
        list.push({{"playerId", playerId},
                   {"rank", list.size() + 1},
                   {"amount", amount},
                   {"score", economy::scoreFor(realm, amount)}});
    }
    return list;
}

Value connect(Realm& realm, Player& player, const Params& params) {
    // It need not adjoin the network: the client buys a chain of locations at once, in requests that may overtake.
    const int id = realm.location(params.number("locationId")).id;
    // The home colony counts too, as players::create puts it into the network. A new player's
    // first purchase is therefore priced at 1 on the curve, not at 0.
    const double used = std::ssize(player.network);
    require(!player.network.contains(id), Error::ENTITY_ALREADY_EXISTS, "the location is connected already");
    require(used < bonuses::attribute(realm, player, Attribute::FACTORY_LIMIT), Error::FACTORY_LIMIT_REACHED,
            "all senders are in use");
    // Both checks above come before the charge, so that a refused request costs nothing. The price
    // goes by the count before this purchase, hence the insert comes last.
    wallet::charge(realm, player, Resource::MONEY, realm.tables.curve("location", "buyLocationPriceFactors", used));
    player.network.insert(id);
    return true;
}

} // namespace

bool isAccessible(const Site& site, const Player& player) {
    // The key of each track is the id of the site at its other end. Only direct neighbours are
    // looked at; a site two tracks away from the network fails.
    return player.network.contains(site.id) ||
           std::ranges::any_of(site.tracks, [&](const auto& track) { return player.network.contains(track.first); });
}

int residents(const Realm& realm, int colonyId) {
    // Counted anew over every player on each call, including those whom the server plays.
    // colonyChoice calls it once for each colony.
    return static_cast<int>(
        std::ranges::count_if(realm.players, [&](const auto& entry) { return entry.second.homeColony == colonyId; }));
}

void addRoutes(Routes& routes) {
    routes.add("location", one);
    routes.add("location/short", several);
    routes.add("location/transports", transports);
    routes.add("player/buy/location", connect);
    // This one is open because it takes no player: its handler gets just the realm and the
    // parameters.
    routes.addOpen(Service::Game, "location/players", colonyChoice);
}

} // namespace quellan::standin::locations
