/*
 * Creates the players whom the server plays and takes their turns. settle makes them one by one,
 * enrols each in a guild, and then gives them fleets and greetings in a second pass over all
 * players in the realm; it therefore has to run before anyone else has joined. act is the repeated
 * part, and tells these players from the others by isNeighbour, which addNeighbour sets. Most of
 * the work goes through the same functions of the other modules that create, join, drive and
 * invest for any player.
 */
#include "standin/game/Neighbours.h"

#include <algorithm>
#include <cstddef>
#include <iterator>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "standin/game/Accounts.h"
#include "standin/game/Chats.h"
#include "standin/game/Driving.h"
#include "standin/game/Economy.h"
#include "standin/game/Fleet.h"
#include "standin/game/Friends.h"
#include "standin/game/Guilds.h"
#include "standin/game/Investments.h"
#include "standin/game/Players.h"
#include "standin/game/Traits.h"
#include "support/GameRules.h"

namespace quellan::standin::neighbours {
namespace {

constexpr std::string_view NAMES[] = {"Ada",   "Bruno",  "Chiara", "Dmitri",  "Esme",    "Farid",   "Greta",  "Hiro",
                                      "Ines",  "Jonas",  "Kaya",   "Lasse",   "Mirela",  "Nuno",    "Oksana", "Pavel",
                                      "Quinn", "Rosa",   "Sören",  "Tamsin",  "Umar",    "Vera",    "Wendel", "Ximena",
                                      "Yusuf", "Zofia",  "Anouk",  "Bastian", "Carmen",  "Dario",   "Elif",   "Florin",
                                      "Gwen",  "Henrik", "Ilka",   "Jorge",   "Kirsten", "Leander", "Maren",  "Niko"};

struct GuildSketch {
    const char* name;
    const char* description;
    int color;
};
constexpr GuildSketch GUILDS[] = {{"Dust Runners", "First on every track.", 0xE5604D},
                                  {"Blue Horizon", "We haul for the seas to come.", 0x58B7E0},
                                  {"Salt & Iron", "Heavy loads, steady hands.", 0xDFC463},
                                  {"Green Dawn", "One day all this will be meadows.", 0x7BC96F}};
constexpr const char* GREETINGS[] = {"Welcome, new settlers!", "Food always sells. Start with that."};

constexpr int IN_FIRST_COLONY = 4;
constexpr int MAX_FLEET = 3;
constexpr int MAX_START_POINTS = 5000;
constexpr int MAX_HOURLY_REVENUE = 20000;
constexpr int MAX_INVESTMENT_STEPS = 4;
constexpr int EMBLEM_CHOICES = 4;
constexpr int EMBLEM_DARK = 0x222933;
constexpr int EMBLEM_LIGHT = 0xF2EFE8;
constexpr double SENIORITY = 10 * DAY;

Player& addNeighbour(Realm& realm, int index) {
    const std::vector<int>& colonies = realm.map.colonies();
    // Indices 0 to 3 all give 0, the first colony; 4 gives the second, 5 the third, and so on,
    // wrapping round at the end. With three colonies, index 6 is back in the first.
    Player& player = players::create(realm, colonies[std::max(0, index - IN_FIRST_COLONY + 1) % colonies.size()]);
    // There are 40 names, so index 40 begins the second generation as Ada1, and index 41 is
    // Bruno1.
    const int generation = index / std::ssize(NAMES);
    player.isNeighbour = true;
    player.name = std::string(NAMES[index % std::size(NAMES)]) + (generation > 0 ? std::to_string(generation) : "");
    player.joinedAt = realm.now - SENIORITY;
    player.lastSeenAt = realm.now - realm.random(toInt(DAY));
    // From 1 to 5000 points, times the era plus one: in era 2 that makes 3 to 15000, and never
    // zero.
    player.resources[Resource::POINTS] = (1 + realm.random(MAX_START_POINTS)) * (realm.era + 1);
    // Fills each hour that the earnings keep, from the oldest to the last one, with 10001 to
    // 20000.
    for (int hoursBack = Earnings::HOURS_KEPT; hoursBack > 0; --hoursBack) {
        player.earnings.add(realm.now - hoursBack * HOUR, MAX_HOURLY_REVENUE - realm.random(MAX_HOURLY_REVENUE / 2));
    }
    // create has already sent the welcome message, at a time when isNeighbour was not yet set and
    // send did not hold it back. Nobody will read it, so the inbox goes.
    realm.inboxes.erase(player.id);

    Account& account = accounts::create(realm);
    // The new value replaces the whole account, so its id has to be carried over. Account and
    // player then point at each other, and both links have to be set.
    account = {.id = account.id, .name = player.name, .registered = true, .playerId = player.id};
    player.accountId = account.id;
    return player;
}

/// The first few found the guilds; of the others, some stay without one.
void enrol(Realm& realm, Player& player, int index) {
    if (index < std::ssize(GUILDS)) {
        const GuildSketch& sketch = GUILDS[index];
        const auto layer = [&] { return realm.random(EMBLEM_CHOICES); };
        const Value emblem = {{"layers", Value::array({layer(), layer(), layer()})},
                              {"colors", Value::array({EMBLEM_DARK, EMBLEM_LIGHT, sketch.color})}};
        // The founders' guilds start at levels 1 to 4, by index.
        guilds::found(realm, player,
                      {.name = sketch.name, .description = sketch.description, .emblem = emblem, .level = index + 1});
    } else if (const std::size_t choice = index % (std::size(GUILDS) + 1); choice < std::size(GUILDS)) {
        // The choice runs from 0 to 4, and 4 means no guild: index 4 stays without, 5 joins the
        // first guild, 9 stays without again. The guild is found by counting along the map, which
        // works because indices 0 to 3 have founded theirs by now.
        Guild& guild = std::next(realm.guilds.begin(), choice)->second;
        if (guilds::canJoin(realm, player, guild)) {
            guilds::join(realm, player, guild, News::APPLICATION_ACCEPTED);
        }
    }
}

/// The loads that the colony takes, and that can be fetched one track away from it.
std::vector<Stop> jobsAround(Realm& realm, int colonyId) {
    std::vector<Stop> jobs;
    for (const auto& [id, costs] : realm.map.site(colonyId).tracks) {
        for (const int good : economy::outputs(realm, realm.location(id))) {
            // A colony takes the goods that it keeps a stock of. The same good can come up several
            // times, once for each neighbouring location that makes it.
            if (realm.location(colonyId).stocks.contains(good)) {
                jobs.push_back({.locationId = id, .load = good});
            }
        }
    }
    return jobs;
}

void putToWork(Realm& realm, Player& player, Transporter& transporter, const Stop& job) {
    // The era's type for the good's group, or the one before those, which carries all.
    const int group = realm.tables.good(job.load)["groupType"].toInt();
    transporter.type = firstTypeOfEra(realm.era) + group * realm.random(2);
    // The type has to be set before this, since the capacity is worked out from the transporter.
    // With as many licences added as it can carry, licences do not hold back a full load.
    player.licences[job.load] += traits::capacity(realm, transporter);
    driving::start(realm, transporter, {job, {.locationId = player.homeColony, .unload = job.load}});

    // Somewhere along its first leg, so that they do not all set out together.
    const double headStart = realm.random(toInt(transporter.arrival - realm.now) + 1);
    transporter.departure -= headStart;
    transporter.arrival -= headStart;
    // One to four steps, put into the very location that the transporter fetches from.
    const double money = investments::step(realm) * (1 + realm.random(MAX_INVESTMENT_STEPS));
    investments::add(realm, realm.location(job.locationId), player, money);
}

void buildFleet(Realm& realm, Player& player) {
    const std::vector<Stop> jobs = jobsAround(realm, player.homeColony);
    // Without a job the one transporter from players::create stays parked, and no others are
    // added.
    if (jobs.empty()) {
        return;
    }
    // Adds 0 to 2 to the one that the player has from the start, which makes MAX_FLEET the largest
    // fleet.
    for (int more = realm.random(MAX_FLEET); more > 0; --more) {
        fleet::add(realm, player, 1, player.homeColony);
    }
    for (Transporter* transporter : realm.fleetOf(player)) {
        putToWork(realm, player, *transporter, jobs[realm.random(static_cast<int>(jobs.size()))]);
    }
}

void answerFriends(Realm& realm) {
    for (auto& [id, asker] : realm.players) {
        for (const auto& [otherId, status] : asker.friends) {
            // A request is found in the friends of the one who asked, which is why this goes
            // through all players and not just the neighbours.
            if (Player& other = realm.player(otherId); other.isNeighbour && status == Friendship::REQUESTED) {
                friends::confirm(realm, other, asker);
            }
        }
    }
}

void answerGuild(Realm& realm, Guild& guild) {
    // The loop runs over a copy, so that join is free to change the guild's own set meanwhile. The
    // same goes for the applicants below.
    for (const int id : std::set(guild.invited)) {
        if (Player& guest = realm.player(id); guest.isNeighbour && guilds::canJoin(realm, guest, guild)) {
            guilds::join(realm, guest, guild, News::INVITATION_ACCEPTED);
        }
    }
    for (const int id : std::set(guild.applicants)) {
        // The chair is the member with the lowest guildRank, so the guild must have a member.
        // Applications are answered only where a neighbour is in the chair; elsewhere they wait
        // for that guild's own chair.
        const Player* chair = std::ranges::min(realm.membersOf(guild.id), {}, &Player::guildRank);
        if (Player& applicant = realm.player(id); chair->isNeighbour && guilds::canJoin(realm, applicant, guild)) {
            guilds::join(realm, applicant, guild, News::APPLICATION_ACCEPTED);
        }
    }
}

void followDonors(Realm& realm, Guild& guild) {
    for (const Player* member : realm.membersOf(guild.id)) {
        // Neighbours join in once the guild has a donor, and so do not open a round of donations
        // themselves.
        if (member->isNeighbour && !guild.donors.empty()) {
            guilds::bookDonation(realm, guild, *member);
        }
    }
}

void helpToBuild(Realm& realm, const Player& helper) {
    for (auto& [id, location] : realm.locations) {
        // Level 0 with investments means that someone has begun to build here. Untouched sites and
        // finished ones are left alone.
        if (location.level == 0 && !location.investments.empty()) {
            investments::add(realm, location, helper, investments::step(realm));
        }
    }
}

} // namespace

void settle(Realm& realm) {
    for (int index = 0; index < realm.options.neighbours; ++index) {
        // The order of the indices matters: the first four found the guilds that the later ones
        // join.
        enrol(realm, addNeighbour(realm, index), index);
    }
    std::size_t greeted = 0;
    for (auto& [id, player] : realm.players) {
        buildFleet(realm, player);
        if (greeted < std::size(GREETINGS)) {
            chats::say(realm, "global", {.playerId = id, .text = GREETINGS[greeted++]});
        }
    }
}

void act(Realm& realm) {
    for (auto& [id, transporter] : realm.transporters) {
        // Puts the neighbours' transporters back to 1, while those of other players keep the
        // condition they have.
        transporter.condition = realm.player(transporter.playerId).isNeighbour ? 1 : transporter.condition;
    }
    answerFriends(realm);
    for (auto& [id, guild] : realm.guilds) {
        // Comes before the donations, so that a neighbour who joins in this turn can donate in it
        // too.
        answerGuild(realm, guild);
        followDonors(realm, guild);
    }
    // Only the first player in the realm helps, and only if it is a neighbour. Each site thus
    // gains one step a turn, however many neighbours there are.
    if (!realm.players.empty() && realm.players.begin()->second.isNeighbour) {
        helpToBuild(realm, realm.players.begin()->second);
    }
}

} // namespace quellan::standin::neighbours
