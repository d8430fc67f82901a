/*
 * Counts how often a player marks each tutorial as done, and pays the table's reward on the first
 * mark only. Both routes answer with the player's full list of counts, which marking produces by
 * calling the other handler after its own change.
 */
#include "standin/game/Tutorials.h"

#include "standin/game/Inventory.h"
#include "standin/game/Wallet.h"

namespace quellan::standin::tutorials {
namespace {

constexpr int MAX_TUTORIAL_ID = 100;

void reward(Realm& realm, Player& player, const Value& entry) {
    for (const Value& resource : entry["reward"].items()) {
        // The amount is a polynomial of the realm's era, and `grant` pays it without regard to the
        // player's limits.
        wallet::grant(realm, player, Resource{resource["id"].toInt()}, polynomial(resource["factors"], realm.era));
    }
    for (const int item : entry["items"].toInts()) {
        inventory::give(realm, player, item);
    }
}

Value counts(Realm&, Player& player, const Params&) {
    Value list = Value::array();
    for (const auto& [id, count] : player.tutorials) {
        list.push({{"tutorial", id}, {"count", count}});
    }
    return list;
}

Value mark(Realm& realm, Player& player, const Params& params) {
    const int id = params.number("tutorial");
    // This stands before the increment, which would otherwise add an entry to the player's map for
    // an id that is refused.
    require(id <= MAX_TUTORIAL_ID, Error::ENTITY_NOT_FOUND, "there is no such tutorial");
    // A tutorial not marked before starts from 0 in the map, so only its first mark yields 1.
    const bool isFirstTime = ++player.tutorials[id] == 1;
    for (const Value& entry : realm.tables.all()["tutorial"].items()) {
        if (isFirstTime && entry["id"].toInt() == id) {
            reward(realm, player, entry);
        }
    }
    realm.channel.push(player.id, Event::TUTORIAL_MARKED, id);
    return counts(realm, player, params);
}

} // namespace

void addRoutes(Routes& routes) {
    routes.add("player/tutorial", counts);
    routes.add("player/tutorial/mark", mark);
}

} // namespace quellan::standin::tutorials
