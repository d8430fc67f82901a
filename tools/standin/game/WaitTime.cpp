/*
 * Builds the wait at a factory as a chain, in which each figure starts from the one before, so the
 * order of the steps decides the result. Recent loads lengthen it, the player's and then the
 * guild's investments shorten it, a shortage of supplies adds to it, and the leading guild's
 * factor comes last before the lower bound. The record gives every step as the realm's clock shows
 * it.
 */
#include "standin/game/WaitTime.h"

#include <algorithm>
#include <string_view>

#include "standin/game/Bonuses.h"
#include "standin/game/Economy.h"
#include "standin/game/Investments.h"

namespace quellan::standin {
namespace {

constexpr double SECONDS_PER_RECENT_LOAD = 0.25;
/// So many smallest investments halve the wait.
constexpr double STEPS_TO_HALVE = 5;

} // namespace

WaitTime WaitTime::at(Realm& realm, const Location& factory, const Player& player, double extraInvestment) {
    const auto setting = [&](std::string_view key) { return realm.tables.setting("waitTime", key); };
    const auto shortened = [&](double seconds, double money) {
        // The wait falls ever more slowly and never reaches 0 by division alone: of 60 seconds, an
        // investment of 5 steps leaves 30, and one of 10 steps leaves 20.
        return roundHalfUp(seconds / (1 + money / (STEPS_TO_HALVE * investments::step(realm))));
    };
    const double guildMoney =
        player.guildId != 0 ? investments::ofGuild(realm, factory, player.guildId) + extraInvestment : 0;
    // Supplies at or above the threshold count as no shortage. With a threshold of 0.8, a supply
    // of 0.2 gives 1 - 0.25 = 0.75.
    const double shortage = std::max(0.0, 1 - economy::supply(realm, factory) / setting("fillLevelThreshold"));
    const double exposure = 1 - setting("noobProtectionPart") * bonuses::newcomerFactor(realm, player);
    // The extra investment may make the guild the leader.
    const bool leads = player.guildId != 0 && (player.guildId == factory.leadingGuild ||
                                               guildMoney > investments::ofGuild(realm, factory, factory.leadingGuild));

    WaitTime wait;
    wait.base = setting("base");
    // Forty recent loads add 10 seconds, unless the `workloadBase` setting caps the addition
    // lower.
    wait.workload =
        wait.base + std::min(setting("workloadBase"), roundHalfUp(factory.lastLoads * SECONDS_PER_RECENT_LOAD));
    wait.invest = shortened(wait.workload, investments::ofPlayer(factory, player) + extraInvestment);
    wait.investGuild = shortened(wait.invest, guildMoney * setting("guildPartOfInvestments"));
    wait.fillLevel = wait.investGuild + roundHalfUp(setting("fillLevelBase") * shortage * exposure);
    // The comparison behind `leads` is strict, so a guild that merely draws level with the leader
    // gains nothing here.
    wait.majority = roundHalfUp(wait.fillLevel * (leads ? setting("majorityFactor") : 1));
    // Applied last, so that neither investments nor the lead can bring the wait below the minimum.
    wait.result = std::max(wait.majority, setting("minimum"));
    return wait;
}

Value WaitTime::record(const Realm& realm) const {
    return {{"base", realm.onClock(base)},           {"workload", realm.onClock(workload)},
            {"invest", realm.onClock(invest)},       {"investGuild", realm.onClock(investGuild)},
            {"fillLevel", realm.onClock(fillLevel)}, {"majority", realm.onClock(majority)},
            {"result", realm.onClock(result)}};
}

} // namespace quellan::standin
