/*
 * Ranks players, guilds, colonies and accounts, and remembers the best rank that each player has
 * reached. The four list handlers only gather entries with a score; page then sorts them, numbers
 * them, cuts out the part asked for and finds the asker's own place. rankOf gets one player's rank
 * by counting, without building a list, and noteBestRanks calls it for everyone.
 */
#include "standin/game/Rankings.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <string_view>
#include <utility>
#include <vector>

#include "standin/game/Economy.h"
#include "standin/game/Guilds.h"
#include "standin/game/Locations.h"

namespace quellan::standin::rankings {
namespace {

constexpr int PODIUM = 3;

/// An answer with the entries from `from` to just before `end`; `pos` is the rank of the one whose `key` is `own`.
Value page(std::vector<Value> entries, std::string_view sortKey, int from, int end, std::string_view key, int own) {
    // Highest first; entries with equal scores stay in the order in which they were gathered.
    std::ranges::stable_sort(entries, std::greater(), [&](const Value& entry) { return entry[sortKey].toNumber(); });
    Value scores = Value::array();
    // Stays 0 if no entry is the asker's own, for instance because the filter left it out.
    int position = 0;
    for (int index = 0; index < std::ssize(entries); ++index) {
        // Looks at every entry, so that the own position is known even when it lies outside the
        // part asked for.
        position = entries[index][key].toInt() == own ? index + 1 : position;
        // With five entries, from 0 and end 2, the answer has ranks 1 and 2, while all is 5.
        // Bounds beyond the list only make the answer shorter.
        if (index >= from && index < end) {
            scores.push(entries[index].set("rank", index + 1));
        }
    }
    return {{"scores", scores}, {"pos", position}, {"all", entries.size()}};
}

bool passesFilter(const Params& params, int colonyId) {
    // A filter of zero or below lets every colony through.
    return params["filterColony"].toInt() <= 0 || params["filterColony"].toInt() == colonyId;
}

Value ofPlayers(Realm& realm, Player& player, const Params& params) {
    std::vector<Value> entries;
    for (const auto& [id, other] : realm.players) {
        if (passesFilter(params, other.homeColony)) {
            entries.push_back({{"userId", id},
                               {"score", other.amount(Resource::POINTS)},
                               {"profits", other.earnings.lastHours(realm.now, 2)}});
        }
    }
    // Here the entry at `to` is left out, while guilds and colonies add one to include it: 0 to 10
    // gives up to 10 players, but up to 11 guilds.
    Value answer = page(std::move(entries), "score", params.number("from"), params.number("to"), "userId", player.id);
    for (Value& entry : answer.edit("scores").editItems()) {
        // Added after page, because the rank is not known before the sorting. It is the rank
        // within the filtered list, and the first three are marked in every stage but Eras.
        if (const int rank = entry["rank"].toInt(); realm.stage != Stage::Eras && rank <= PODIUM) {
            entry.set("highlight", rank);
        }
    }
    return answer;
}

Value ofGuilds(Realm& realm, Player& player, const Params& params) {
    std::vector<Value> entries;
    for (const auto& [id, guild] : realm.guilds) {
        // One member at home in the colony is enough to list the guild. A guild without members is
        // left out, with or without a filter.
        if (std::ranges::any_of(realm.membersOf(id),
                                [&](const Player* member) { return passesFilter(params, member->homeColony); })) {
            entries.push_back(guilds::record(realm, guild));
        }
    }
    return page(std::move(entries), "points", params.number("from"), params.number("to") + 1, "id", player.guildId);
}

Value ofColonies(Realm& realm, Player& player, const Params& params) {
    std::vector<Value> entries;
    for (const int id : realm.map.colonies()) {
        const Location& colony = realm.location(id);
        const auto stockOf = [&](int good) { return colony.stocks.at(good).amount; };
        // This is the good itself and not its amount; of equally low ones, the first counts. It
        // needs at least one primary good and a stock for each. With 50 in stock and room for 200,
        // the fill level is 0.25.
        const int lowest = std::ranges::min(colony.primary, {}, stockOf);
        entries.push_back({{"id", id},
                           {"level", colony.level},
                           {"xp", colony.xp},
                           {"xpAdded", colony.xpAdded},
                           {"activePlayers", locations::residents(realm, id)},
                           {"lowestGood", lowest},
                           {"lowestFillLevel", stockOf(lowest) / economy::capacity(realm, colony)}});
    }
    return page(std::move(entries), "xp", params.number("from"), params.number("to") + 1, "id", player.homeColony);
}

Value ofAccounts(Realm& realm, const Params& params, std::string_view) {
    // The request names the account, as an open route brings no player with it.
    const int own = params["userId"].toInt();
    double ownXp = 0;
    std::vector<Value> entries;
    for (const auto& [id, account] : realm.accounts) {
        if (account.registered) {
            // An account whose playerId is 0 has no player yet and is listed with the values of a
            // blank one.
            const Player& player = account.playerId != 0 ? realm.player(account.playerId) : Player();
            const double xp = player.amount(Resource::POINTS);
            entries.push_back({{"userId", id}, {"name", account.name}, {"bestRank", player.bestRank}, {"xp", xp}});
            // Remains 0 when the account is not among the registered ones.
            ownXp = id == own ? xp : ownXp;
        }
    }
    return page(std::move(entries), "xp", params.number("from"), params.number("to"), "userId", own)
        .set("ownScore", {{"xp", ownXp}});
}

} // namespace

int rankOf(Realm& realm, const Player& player) {
    // Equal points are settled by the lower id, by way of the minus sign: with 100 points each,
    // player 3 has (100, -3) and stands above player 5 with (100, -5). No one stands above
    // themselves, so the leader gets 1 + 0.
    const auto standing = [](const Player& whose) { return std::pair(whose.amount(Resource::POINTS), -whose.id); };
    return 1 + static_cast<int>(std::ranges::count_if(
                   realm.players, [&](const auto& entry) { return standing(entry.second) > standing(player); }));
}

void noteBestRanks(Realm& realm) {
    for (auto& [id, player] : realm.players) {
        const int rank = rankOf(realm, player);
        // A bestRank of 0 means that none is noted yet. Without this case the minimum would stay 0
        // for good.
        player.bestRank = player.bestRank == 0 ? rank : std::min(player.bestRank, rank);
    }
}

void addRoutes(Routes& routes) {
    routes.add("scores/list", ofPlayers);
    routes.add("scores/guilds", ofGuilds);
    routes.add("scores/colonies", ofColonies);
    // The path is the same as that of the player list, but under the Master service, and it ranks
    // accounts.
    routes.addOpen(Service::Master, "scores/list", ofAccounts);
}

} // namespace quellan::standin::rankings
