/*
 * Runs the lottery: it lists the prizes, takes payment for a draw, hands over what was drawn, and
 * gives out free tickets. The list and the draw both go through prizesFor, so a player is shown
 * exactly what can be won at that moment. play depends on its order: check the box, charge, draw,
 * award, then answer with the record of the prize.
 */
#include "standin/game/Lottery.h"

#include <algorithm>
#include <vector>

#include "standin/game/Inventory.h"
#include "standin/game/Shop.h"
#include "standin/game/Wallet.h"

namespace quellan::standin::lottery {
namespace {

constexpr int BOXES = 14;

/// A resource's prize type is its own number.
enum class Prize { TRANSPORTER_PLUGIN = 6, PLAYER_PLUGIN, PACKAGE, BONUS_TRANSPORTER };

bool canBeWon(Realm& realm, const Player& player, int id, const Tables::Item& item) {
    if (item.chance <= 0 || !inventory::suitsEra(realm, item)) {
        return false;
    }
    // Items of this type are won once at most: one that lies in the inventory or is equipped drops
    // out of the draw.
    if (item.type == ItemType::PLAYER) {
        return std::ranges::count(player.inventory, id) + std::ranges::count(player.equipped, id) == 0;
    }
    return item.type != ItemType::CONSUMABLE || shop::isOpen(realm, player, id);
}

std::vector<int> prizesFor(Realm& realm, const Player& player) {
    std::vector<int> ids;
    for (const auto& [id, item] : realm.tables.items()) {
        if (canBeWon(realm, player, id, item)) {
            ids.push_back(id);
        }
    }
    return ids;
}

Value record(const Realm& realm, int id) {
    const Tables::Item& item = realm.tables.item(id);
    // A resource is told by its whole catalogue record, the other prizes by their id alone.
    if (item.type == ItemType::RESOURCE) {
        return {{"prizeType", item.record["resource"]["id"]}, {"item", item.record}};
    }
    // The shop's offer is looked up last, so only for items that are of neither plugin type.
    const Prize prize = item.type == ItemType::TRANSPORTER                    ? Prize::TRANSPORTER_PLUGIN
                        : item.type == ItemType::PLAYER                       ? Prize::PLAYER_PLUGIN
                        : realm.tables.offer(id)["bonusTransporter"].truthy() ? Prize::BONUS_TRANSPORTER
                                                                              : Prize::PACKAGE;
    return {{"prizeType", prize}, {"item", id}};
}

int draw(Realm& realm, const Player& player) {
    std::vector<int> lots;
    for (const int id : prizesFor(realm, player)) {
        // Each id goes in as many times as its chance says, and one lot is picked evenly. With
        // chances of 3 and 1 there are four lots, and the first item wins three times out of four.
        lots.insert(lots.end(), realm.tables.item(id).chance, id);
    }
    return lots.at(realm.random(static_cast<int>(lots.size())));
}

void award(Realm& realm, Player& player, int id) {
    const Tables::Item& item = realm.tables.item(id);
    if (item.type == ItemType::RESOURCE) {
        const Value& resource = item.record["resource"];
        wallet::grant(realm, player, Resource{resource["id"].toInt()}, resource["value"].toNumber());
    } else if (item.type == ItemType::CONSUMABLE) {
        shop::deliver(realm, player, id);
    } else {
        inventory::add(realm, player, id);
    }
}

Value prizes(Realm& realm, Player& player, const Params&) {
    Value list = Value::array();
    for (const int id : prizesFor(realm, player)) {
        list.push(record(realm, id));
    }
    return {{"list", list}};
}

Value play(Realm& realm, Player& player, const Params& params) {
    // The box has to be 1 to 14, but the choice has no influence on the draw.
    require(params.number("value") >= 1 && params.number("value") <= BOXES, Error::WRONG_PARAMS,
            "there is no such box");
    // Premium is spent only if the player has no ticket left and the request allows it. In all
    // other cases the charge is for a ticket, even when there is none.
    if (player.amount(Resource::TICKETS) < 1 && params["allowTritium"].truthy()) {
        wallet::charge(realm, player, Resource::PREMIUM, realm.tables.setting("misc", "tritiumBuyLotteryTicket"));
    } else {
        wallet::charge(realm, player, Resource::TICKETS, 1);
    }
    // The draw comes before the award, because the award can change what the player is still able
    // to win.
    const int prize = draw(realm, player);
    award(realm, player, prize);
    return record(realm, prize);
}

Value claimFreeTicket(Realm& realm, Player& player, const Params&) {
    const bool due = player.nextFreeTicketAt <= realm.now;
    if (due) {
        // The next ticket is counted from this claim and not from when it fell due, so missed days
        // do not add up. Claiming too early is no error; it is answered with granted as false.
        player.nextFreeTicketAt = realm.now + DAY;
        wallet::grant(realm, player, Resource::TICKETS, 1);
    }
    return {{"granted", due}};
}

} // namespace

void addRoutes(Routes& routes) {
    routes.add("lottery/prizes", prizes);
    routes.add("lottery/play", play);
    routes.add("lottery/freeticket", claimFreeTicket);
}

} // namespace quellan::standin::lottery
