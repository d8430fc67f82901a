/*
 * Works out a transporter's traits and money figures from the tables at each call, and stores none
 * of them. The player's finished techs, narrowed to those that upgrade one transporter type, feed
 * two paths. On one they pick the type's upgrades that add to a trait's value, from which capacity
 * and speed follow. On the other their points raise the price, from which the repair costs follow.
 */
#include "standin/game/Traits.h"

#include <algorithm>
#include <cmath>
#include <string_view>
#include <vector>

#include "standin/game/Research.h"
#include "support/GameRules.h"

namespace quellan::standin::traits {
namespace {

std::vector<const Value*> upgradeTechs(const Realm& realm, const Player& player, int type) {
    std::vector<const Value*> techs = research::finishedTechs(realm, player);
    std::erase_if(techs, [&](const Value* tech) { return (*tech)["upgrade"]["transporter"].toInt() != type; });
    return techs;
}

/// The first entry whose member `key` names the trait.
Value entryFor(const Value& entries, std::string_view key, Trait trait) {
    for (const Value& entry : entries.items()) {
        if (Trait{entry[key].toInt()} == trait) {
            return entry;
        }
    }
    // With no match the caller gets a null value, so the lookups in `value` fall back to 0 and the
    // trait is left as it was.
    return {};
}

} // namespace

std::vector<int> upgrades(const Realm& realm, const Player& player, int type) {
    std::vector<int> indexes;
    for (const Value* tech : upgradeTechs(realm, player, type)) {
        indexes.push_back((*tech)["upgrade"]["upgrade"].toInt());
    }
    return indexes;
}

// The order matters: upgrades add to the type's own figure first, and the plugin then scales that
// sum before adding its own part. A base of 100, an upgrade of 20 and a plugin with factor 0.1 and
// add 5 give 120 * 1.1 + 5 = 137.
double value(Realm& realm, const Transporter& transporter, Trait trait) {
    const Value& type = realm.tables.transporter(transporter.type);
    double result = entryFor(type["attributes"], "id", trait)["value"].toNumber(0);
    for (const int index : upgrades(realm, realm.player(transporter.playerId), transporter.type)) {
        const Value& upgrade = type["upgrades"][index];
        result += Trait{upgrade["attribute"].toInt()} == trait ? upgrade["mod"]["add"].toNumber(0) : 0;
    }
    if (transporter.plugin != 0) {
        const Value mod = entryFor(realm.tables.item(transporter.plugin).record["upgrades"], "attribute", trait)["mod"];
        result = result * (1 + mod["factor"].toNumber(0)) + mod["add"].toNumber(0);
    }
    return result;
}

int capacity(Realm& realm, const Transporter& transporter) {
    return roundToInt(value(realm, transporter, Trait::CAPACITY));
}

double speed(Realm& realm, const Transporter& transporter) {
    const double boost = transporter.boost ? realm.tables.setting("transporter", "boostFactor") : 1;
    return value(realm, transporter, Trait::SPEED) * boost * transporter.condition;
}

bool isRestricted(const Realm& realm, const Transporter& transporter) {
    if (transporter.cargoGood == 0) {
        return false;
    }
    const auto groups = realm.tables.transporter(transporter.type)["goodGroupTypes"].items();
    return std::ranges::count(groups, realm.tables.good(transporter.cargoGood)["groupType"]) == 0;
}

bool isBonusType(int type) {
    return type >= FIRST_BONUS_TYPE;
}

double price(const Realm& realm, const Player& player, int type) {
    const Value& record = realm.tables.transporter(type);
    // One step is charged for each research point of a finished upgrade. With a cost of 1000, a
    // step of 20 and techs of 10 and 5 points, the price is 1300.
    const int step = toInt(realm.tables.curve("transporter", "priceIncreasePerResearchPoint", record["era"].toInt()));
    double price = record["costs"][0]["value"].toNumber();
    for (const Value* tech : upgradeTechs(realm, player, type)) {
        price += (*tech)["points"].toNumber() * step;
    }
    return price;
}

double repairCosts(Realm& realm, const Transporter& transporter) {
    const double worth = price(realm, realm.player(transporter.playerId), transporter.type);
    // Only the worn part is paid for, rounded up: a worth of 1300, a factor of 0.5 and a condition
    // of 0.75 give 162.5, so 163. At condition 1 it is 0.
    return std::ceil(worth * realm.tables.setting("transporter", "maintenanceCostFactor") *
                     (1 - transporter.condition));
}

} // namespace quellan::standin::traits
