/*
 * Sells the offers of the content tables and hands over what they contain. `isOpen` decides
 * whether a player may have an offer, `buy` charges and counts it, and `deliver` only hands it
 * over, so an offer can also be given without payment. Prices and the bonus transporter follow the
 * realm's era.
 */
#include "standin/game/Shop.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "standin/game/Fleet.h"
#include "standin/game/Inventory.h"
#include "standin/game/Players.h"
#include "standin/game/Wallet.h"
#include "support/GameRules.h"

namespace quellan::standin::shop {
namespace {

constexpr int NORMAL_RARITY = 1;

int timesBought(const Player& player, int offerId) {
    return player.purchases.contains(offerId) ? player.purchases.at(offerId) : 0;
}

/// A bonus transporter is only ever won: the client would not look for it after a purchase.
bool isForSale(const Value& offer) {
    return !offer["bonusTransporter"].truthy();
}

// Only the first entry of the costs is used. Its price is a polynomial in the era, rounded down to
// a whole number.
Value costsOf(const Realm& realm, const Value& offer) {
    const Value& costs = offer["eraBasedCosts"][0];
    return {{"id", costs["id"]}, {"value", std::floor(polynomial(costs["factors"], realm.era))}};
}

int drawPlugin(Realm& realm) {
    std::vector<int> candidates;
    for (const auto& [id, item] : realm.tables.items()) {
        if (item.type == ItemType::TRANSPORTER && item.record["rarity"].toInt() == NORMAL_RARITY &&
            inventory::suitsEra(realm, item)) {
            candidates.push_back(id);
        }
    }
    // With no candidate the index is 0, and `at` throws instead of reading past the end.
    return candidates.at(realm.random(static_cast<int>(candidates.size())));
}

Value list(Realm& realm, Player& player, const Params&) {
    Value entries = Value::array();
    for (const auto& [id, offer] : realm.tables.offers()) {
        if (isForSale(offer)) {
            entries.push({{"item", id},
                          {"canBuy", isOpen(realm, player, id)},
                          {"hasBought", timesBought(player, id)},
                          {"costs", Value::array({costsOf(realm, offer)})}});
        }
    }
    return entries;
}

Value buy(Realm& realm, Player& player, const Params& params) {
    const int id = params.number("itemId");
    // `isOpen` alone would not do, because it also says yes to a bonus transporter that the player
    // has yet to win.
    require(isForSale(realm.tables.offer(id)) && isOpen(realm, player, id), Error::ITEM_NOT_AVAILABLE,
            "the offer cannot be had");
    const Value costs = costsOf(realm, realm.tables.offer(id));
    // The charge comes first: if it is refused, the purchase is neither counted nor delivered.
    wallet::charge(realm, player, Resource{costs["id"].toInt()}, costs["value"].toNumber());
    ++player.purchases[id];
    const int plugin = deliver(realm, player, id);
    return plugin != 0 ? Value{{"itemId", plugin}} : Value::object();
}

} // namespace

// A bonus transporter has a type for each era, so the offer is open until the fleet holds this
// era's, and opens again in the next. Other offers depend on their first era and, if sold `once`,
// on there being no earlier purchase.
bool isOpen(Realm& realm, const Player& player, int offerId) {
    const Value& offer = realm.tables.offer(offerId);
    if (offer["bonusTransporter"].truthy()) {
        return std::ranges::count(realm.fleetOf(player), FIRST_BONUS_TYPE + realm.era, &Transporter::type) == 0;
    }
    return offer["minEra"].toInt() <= realm.era && !(offer["once"].truthy() && timesBought(player, offerId) > 0);
}

// Gives the id of the plugin drawn, or 0 for none, from which `buy` tells whether to name an item
// in its answer. `inventory::add` is called with that 0 too.
int deliver(Realm& realm, Player& player, int offerId) {
    const Value& offer = realm.tables.offer(offerId);
    for (const Value& resource : offer["resources"].items()) {
        wallet::grant(realm, player, Resource{resource["id"].toInt()}, resource["value"].toNumber());
    }
    for (const int item : offer["items"].toInts()) {
        inventory::add(realm, player, item);
    }
    if (offer["bonusTransporter"].truthy()) {
        fleet::add(realm, player, FIRST_BONUS_TYPE + realm.era, player.homeColony);
    }
    if (offer.has("plusDays")) {
        extendPlus(realm, player, offer["plusDays"].toNumber() * DAY);
    }
    const int plugin = offer["randomPlugin"].truthy() ? drawPlugin(realm) : 0;
    inventory::add(realm, player, plugin);
    return plugin;
}

// Time still running is kept: 7 days added to 2 remaining give 9 from now. If plus ran out 3 days
// ago, the new span counts from now and gives the full 7.
void extendPlus(Realm& realm, Player& player, double seconds) {
    player.plusEnd = std::max(player.plusEnd, realm.now) + seconds;
    players::pushRecord(realm, player);
}

void addRoutes(Routes& routes) {
    routes.add("shop/items", list);
    routes.add("shop/buy", buy);
}

} // namespace quellan::standin::shop
