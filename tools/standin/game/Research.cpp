/*
 * Lets research points accrue over time and lets players put them into techs. Only the points
 * invested are stored, in `player.techs`; whether a tech is finished is worked out afresh from its
 * cost. `advance` pays out the points due and sets the moment of the next, while `invest` takes
 * points from the wallet again.
 */
#include "standin/game/Research.h"

#include <algorithm>
#include <vector>

#include "standin/game/Bonuses.h"
#include "standin/game/Round.h"
#include "standin/game/Wallet.h"

namespace quellan::standin::research {
namespace {

// What is still to be paid: a tech of 10 points with 4 invested lacks 6. No entry counts as 0
// points, and a result of 0 or less means finished.
int missingPoints(const Player& player, const Value& tech) {
    const auto invested = player.techs.find(tech["id"].toInt());
    return tech["points"].toInt() - (invested != player.techs.end() ? invested->second : 0);
}

// Techs name their successors in `next`, so this searches the table backwards for a finished one
// that names the id. One such tech is enough.
bool followsFinishedTech(const Realm& realm, const Player& player, int id) {
    return std::ranges::any_of(realm.tables.techs(), [&](const auto& entry) {
        return std::ranges::count(entry.second["next"].items(), Value(id)) > 0 &&
               missingPoints(player, entry.second) <= 0;
    });
}

Value record(const Realm& realm, const Player& player) {
    Value techs = Value::array();
    for (const auto& [id, points] : player.techs) {
        techs.push({{"techId", id}, {"points", points}});
    }
    return {{"techs", techs},
            {"lastTechId", player.lastTechId},
            {"nextRP", realm.wholeFromNow(player.nextResearchPointAt)}};
}

Value ownState(Realm& realm, Player& player, const Params&) {
    return record(realm, player);
}

Value stateOf(Realm& realm, Player&, const Params& params) {
    return record(realm, realm.player(params.number("id")));
}

Value invest(Realm& realm, Player& player, const Params& params) {
    const int id = params.number("techId");
    const Value& tech = realm.tables.tech(id);
    require(tech["era"].toInt() <= realm.era, Error::NOT_ALLOWED, "the tech is of a later era");
    require(missingPoints(player, tech) > 0, Error::ENTITY_ALREADY_EXISTS, "the tech is researched already");
    require(followsFinishedTech(realm, player, id), Error::NOT_RESEARCHED, "the tech before it is missing");
    // Part payment is allowed: with 6 points missing and 4 in the wallet, 4 go in and the tech
    // stays unfinished with 2 missing.
    const int points = std::min(missingPoints(player, tech), toInt(player.amount(Resource::RESEARCH)));
    // This is the code from which the client knows that the points have run out.
    require(points > 0, Error::WRONG_PARAMS, "there are no research points");
    wallet::charge(realm, player, Resource::RESEARCH, points);
    player.techs[id] += points;
    player.lastTechId = id;
    return record(realm, player);
}

} // namespace

std::vector<const Value*> finishedTechs(const Realm& realm, const Player& player) {
    std::vector<const Value*> finished;
    for (const auto& [id, points] : player.techs) {
        if (const Value& tech = realm.tables.tech(id); missingPoints(player, tech) <= 0) {
            finished.push_back(&tech);
        }
    }
    return finished;
}

bool unlocksType(const Realm& realm, const Player& player, int transporterType) {
    return std::ranges::any_of(realm.tables.techs(), [&](const auto& entry) {
        return entry.second["transporter"] == Value(transporterType) && missingPoints(player, entry.second) <= 0;
    });
}

// At 4 points a day the next is due a quarter of a day after `after`. The lower bound of one a day
// prevents a division by zero and keeps the moment moving forward, without which the loop in
// `advance` would not end.
void scheduleNextPoint(Realm& realm, Player& player, double after) {
    const double perDay = bonuses::attribute(realm, player, Attribute::RESEARCH_PER_DAY) * round::boom(realm);
    player.nextResearchPointAt = after + DAY / std::max(1.0, perDay);
}

// Each point is timed from the one before it, not from now, so a long step loses no time and hands
// out every point it covers.
void advance(Realm& realm, Player& player) {
    while (player.nextResearchPointAt <= realm.now) {
        wallet::earn(realm, player, Resource::RESEARCH, 1);
        scheduleNextPoint(realm, player, player.nextResearchPointAt);
    }
}

void addRoutes(Routes& routes) {
    routes.add("player/techs", ownState);
    routes.add("player/techsById", stateOf);
    routes.add("player/research", invest);
}

} // namespace quellan::standin::research
