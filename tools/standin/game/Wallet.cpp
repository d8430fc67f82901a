/*
 * Changes a player's balances and tells the client of each change. Granting, earning and charging
 * all end in `set`, the one place that stores an amount and pushes the event. Earning first cuts
 * the amount to the room left, which is also what decides whether a balance is full.
 */
#include "standin/game/Wallet.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "standin/game/Bonuses.h"

namespace quellan::standin::wallet {
namespace {

double roomFor(Realm& realm, const Player& player, Resource resource) {
    if (realm.stage == Stage::Ended) {
        return 0; // The final ranking stands.
    }
    if (resource != Resource::MONEY && resource != Resource::RESEARCH) {
        return INFINITE;
    }
    const Attribute limit = resource == Resource::MONEY ? Attribute::MONEY_LIMIT : Attribute::RESEARCH_LIMIT;
    // A grant may have lifted the balance above the limit. Without the lower bound of 0 the room
    // would be negative, and earning would take money away.
    return std::max(0.0, bonuses::attribute(realm, player, limit) - player.amount(resource));
}

} // namespace

void set(Realm& realm, Player& player, Resource resource, double amount) {
    // The new amount is stored and compared with the old in one step, so setting an equal amount
    // pushes nothing.
    if (std::exchange(player.resources[resource], amount) != amount) {
        realm.channel.push(player.id, Event::PLAYER_RESOURCES, Value::array({{{"id", resource}, {"value", amount}}}));
    }
}

void grant(Realm& realm, Player& player, Resource resource, double amount) {
    set(realm, player, resource, player.amount(resource) + std::floor(amount));
}

void earn(Realm& realm, Player& player, Resource resource, double amount) {
    grant(realm, player, resource, std::min(amount, roomFor(realm, player, resource)));
}

void charge(Realm& realm, Player& player, Resource resource, double amount) {
    // Rounding here makes the check and the deduction agree: 9.7 becomes 9 in both, whereas
    // `grant` would round -9.7 down to -10. A negative amount charges nothing.
    const double due = std::max(0.0, std::floor(amount));
    require(player.amount(resource) >= due, Error::NOT_ENOUGH_RESOURCES, "the balance is too low");
    grant(realm, player, resource, -due);
}

bool isFull(Realm& realm, const Player& player, Resource resource) {
    return roomFor(realm, player, resource) == 0;
}

Value record(const Player& player) {
    Value list;
    for (const Resource resource :
         {Resource::MONEY, Resource::PREMIUM, Resource::RESEARCH, Resource::POINTS, Resource::TICKETS}) {
        list.push({{"id", resource}, {"value", player.amount(resource)}});
    }
    return list;
}

} // namespace quellan::standin::wallet
