/*
 * Adds up what buildings, finished research, the guild, plugins and the plus account give a
 * player. Everything is worked out anew from the tables and the player at each call, and no sum is
 * stored. attribute() and priceBonus() give single values, and the record functions turn them into
 * lists for the client. Whoever changes one of the sources has to call pushAttributes() if the
 * client is to hear of it at once.
 */
#include "standin/game/Bonuses.h"

#include <algorithm>
#include <array>
#include <cstddef>
#include <span>

#include "standin/game/Research.h"

namespace quellan::standin::bonuses {
namespace {

constexpr double PERCENT = 100;
// The attributes that the client is told about. attribute() works for others too, but they appear
// in no list.
constexpr Attribute ATTRIBUTES[] = {Attribute::TRANSPORTER_LIMIT, Attribute::RESEARCH_LIMIT,
                                    Attribute::RESEARCH_PER_DAY,  Attribute::MONEY_LIMIT,
                                    Attribute::FACTORY_LIMIT,     Attribute::REDUCED_BUILDTIME};

struct Modifier {
    const char* cause;
    double add = 0;
    // A share on top of 1, not a multiplier: 0.1 means a tenth more.
    double factor = 0;

    /// Takes in a `{typeId, mod}` of the tables, if it is about the attribute.
    void include(const Value& entry, Attribute attribute) {
        if (Attribute{entry["typeId"].toInt()} == attribute) {
            add += entry["mod"]["add"].toNumber(0);
            factor += entry["mod"]["factor"].toNumber(0);
        }
    }
};

// A guild has the perks of its level and of all levels below, counted from 0: level 2 gives the
// first three. The minimum keeps a level beyond the end of the table within it, and a player
// without a guild gets none.
std::span<const Value> guildPerks(Realm& realm, const Player& player) {
    const std::span<const Value> all = realm.tables.all()["guilds"].items();
    const std::size_t reached = player.guildId != 0 ? realm.guild(player.guildId).level + 1 : 0;
    return all.first(std::min(reached, all.size()));
}

double plusFactor(const Realm& realm, const Player& player, Attribute attribute) {
    if (hasPlus(realm, player) && attribute == Attribute::MONEY_LIMIT) {
        // The setting is a multiplier, but attribute() adds shares to 1, so 1.5 has to become 0.5.
        return realm.tables.setting("plusAccount", "bankLimitFactor") - 1;
    }
    if (hasPlus(realm, player) && attribute == Attribute::RESEARCH_PER_DAY) {
        return realm.tables.setting("plusAccount", "researchPerDayFactor") - 1;
    }
    return 0;
}

// The two causes are kept apart because modifierRecords() names them to the client.
std::array<Modifier, 2> listedModifiers(Realm& realm, const Player& player, Attribute attribute) {
    Modifier guild{"guild"};
    for (const Value& perk : guildPerks(realm, player)) {
        guild.include(perk["attribute"], attribute);
    }
    Modifier plugins{"item"};
    for (const int item : player.equipped) {
        // A 0 is a slot without a plugin.
        if (item != 0) {
            for (const Value& entry : realm.tables.item(item).record["attMods"].items()) {
                plugins.include(entry, attribute);
            }
        }
    }
    return {guild, plugins};
}

double fromBuildings(const Realm& realm, const Player& player, Attribute attribute) {
    double sum = 0;
    for (const auto& [type, building] : player.buildings) {
        for (const Value& effect : realm.tables.building(type)["effects"].items()) {
            // Level 0 has to be left out: with the factors 5 and 2 the polynomial would still give
            // 5 there.
            if (building.level > 0 && Attribute{effect["id"].toInt()} == attribute) {
                sum += polynomial(effect["factors"], building.level);
            }
        }
    }
    return sum;
}

double factorFor(const Value& bonus, int good) {
    return bonus["goodType"].toInt() == good ? bonus["mod"]["factor"].toNumber(0) : 0;
}

} // namespace

bool hasPlus(const Realm& realm, const Player& player) {
    return player.plusEnd > realm.now;
}

double newcomerFactor(const Realm& realm, const Player& player) {
    const double protection = realm.tables.setting("player", "noobProtectionDays") * DAY;
    // With 4 days of protection, a player who joined a day ago gets 0.75. After the fourth day the
    // clamp holds it at 0.
    return std::clamp(1 - (realm.now - player.joinedAt) / protection, 0.0, 1.0);
}

double attribute(Realm& realm, const Player& player, Attribute attribute) {
    double add = 0;
    double factor = 1 + plusFactor(realm, player, attribute);
    for (const Modifier& modifier : listedModifiers(realm, player, attribute)) {
        add += modifier.add;
        factor += modifier.factor;
    }
    // Shares are summed rather than multiplied with each other, and they apply to the buildings'
    // part only. Buildings worth 10, a share of 0.1 and an addition of 2 give 10 * 1.1 + 2 = 13.
    return roundHalfUp(fromBuildings(realm, player, attribute) * factor + add);
}

double priceBonus(Realm& realm, const Player& player, int good) {
    double bonus = 0;
    for (const auto& [type, building] : player.buildings) {
        const Value& effect = realm.tables.building(type)["priceMods"];
        if (building.level > 0 && effect["goodGroupType"] == realm.tables.good(good)["groupType"]) {
            // Buildings state percents, so 5 counts as 0.05. Research and perks, added below, hold
            // fractions already. A building also works for a whole group of goods, the others for
            // a single good.
            bonus += polynomial(effect["factors"], building.level) / PERCENT;
        }
    }
    for (const Value* tech : research::finishedTechs(realm, player)) {
        bonus += factorFor((*tech)["bonus"], good);
    }
    for (const Value& perk : guildPerks(realm, player)) {
        bonus += factorFor(perk["price"], good);
    }
    return bonus;
}

Value attributeRecords(Realm& realm, const Player& player) {
    Value list;
    for (const Attribute type : ATTRIBUTES) {
        list.push({{"typeId", type}, {"value", attribute(realm, player, type)}});
    }
    return list;
}

Value modifierRecords(Realm& realm, const Player& player) {
    // Those without effect are listed too: the client keeps a modifier until it hears of it again.
    Value list;
    for (const Attribute type : ATTRIBUTES) {
        for (const Modifier& modifier : listedModifiers(realm, player, type)) {
            const Value mod = {{"add", modifier.add}, {"factor", modifier.factor}};
            list.push({{"typeId", type}, {"mod", mod}, {"cause", modifier.cause}});
        }
    }
    return list;
}

Value priceRecords(Realm& realm, const Player& player) {
    // Made an array from the start, since it stays empty for a player without any bonus.
    Value list = Value::array();
    for (const Value& good : realm.tables.all()["goods"].items()) {
        if (const double bonus = priceBonus(realm, player, good["id"].toInt()); bonus != 0) {
            // The bonus is the sum over all sources, so no single cause is named.
            list.push({{"typeId", good["id"]}, {"add", 0}, {"factor", bonus}, {"cause", "all"}});
        }
    }
    return list;
}

void pushAttributes(Realm& realm, const Player& player) {
    realm.channel.push(player.id, Event::PLAYER_ATTRIBUTES, attributeRecords(realm, player));
}

} // namespace quellan::standin::bonuses
