/*
 * Keeps the clock of a round and lets the other features act as it moves. `begin` prepares a new
 * realm; `advanceTo` then moves `realm.now` in slices, serving the players and the driving before
 * the ticks of each slice. Eras and stages have no end times of their own: these are worked out
 * from `roundStart`, which `jumpToEra` and `jumpToStage` move. The same state feeds the client's
 * view of the round and the master server's list.
 */
#include "standin/game/Round.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "standin/game/Bonuses.h"
#include "standin/game/Driving.h"
#include "standin/game/Economy.h"
#include "standin/game/Habitat.h"
#include "standin/game/Neighbours.h"
#include "standin/game/Newsfeed.h"
#include "standin/game/Rankings.h"
#include "standin/game/Research.h"

namespace quellan::standin::round {
namespace {

constexpr double ENDGAME_BOOM = 1.5;
constexpr int ID_BLOCK = 1000;
constexpr int SERVER_ID = 1;
constexpr const char* SERVER_NAME = "Quellan";

int lastEra(const Realm& realm) {
    return toInt(realm.tables.setting("misc", "lastEra"));
}

/// The seconds from the round's start to the beginning of an era.
double offsetOf(const Realm& realm, int era) {
    return era * realm.tables.setting("misc", "eraLengthDays") * DAY;
}

// The endgame begins where an era after the last would. With a last era of 5, eras of 2 days and
// an endgame of 3, it begins after 12 days and the round ends after 15.
double offsetOf(const Realm& realm, Stage stage) {
    const double endgame = realm.tables.setting("misc", "endgameLengthDays") * DAY;
    return offsetOf(realm, lastEra(realm) + 1) + (stage == Stage::Ended ? endgame : 0);
}

/// When the era or the endgame is over.
double nextChange(const Realm& realm) {
    switch (realm.stage) {
        case Stage::Eras:
            return realm.roundStart + offsetOf(realm, realm.era + 1);
        case Stage::Endgame:
            return realm.roundStart + offsetOf(realm, Stage::Ended);
        // A round that has ended changes no more, and an infinite time never cuts a slice short in
        // `advanceTo`.
        default:
            return INFINITE;
    }
}

// Takes one step: to the next era, from the last era to the endgame, or from there to the end. As
// slices stop at the moment of change, the jump leaves `roundStart` where it was, but for
// rounding.
void moveOn(Realm& realm) {
    if (realm.stage == Stage::Eras && realm.era < lastEra(realm)) {
        jumpToEra(realm, realm.era + 1);
    } else {
        jumpToStage(realm, realm.stage == Stage::Eras ? Stage::Endgame : Stage::Ended);
    }
}

/// Sets the next tick when one is due, and says whether it counts: once the round has ended, none does.
bool takeTick(const Realm& realm, double& tick, double period) {
    const bool due = tick <= realm.now;
    // The tick moves on even after the end of the round; if it stayed in the past, `advanceTo`
    // could never get beyond it. One period is enough, as no slice reaches past a tick.
    tick += due ? period : 0;
    return due && realm.stage != Stage::Ended;
}

double playerPeriod(const Realm& realm) {
    return realm.tables.setting("player", "playerTickSeconds");
}

double locationPeriod(const Realm& realm) {
    return realm.tables.setting("location", "locationTickSeconds");
}

double scorePeriod(const Realm& realm) {
    return realm.tables.setting("colony", "scoreTickMinutes") * MINUTE;
}

void runTicks(Realm& realm) {
    if (takeTick(realm, realm.nextPlayerTick, playerPeriod(realm))) {
        neighbours::act(realm);
    }
    if (takeTick(realm, realm.nextLocationTick, locationPeriod(realm))) {
        economy::consume(realm);
    }
    if (takeTick(realm, realm.nextScoreTick, scorePeriod(realm))) {
        economy::payScores(realm);
        rankings::noteBestRanks(realm);
    }
    // The change of era or stage comes last, so ticks that fall on the very moment the round ends
    // still count.
    if (nextChange(realm) <= realm.now) {
        moveOn(realm);
    }
}

Value state(Realm& realm, Player&, const Params&) {
    Value balancing = realm.tables.settings()["balancing"];
    for (const char* factor : {"goodPriceFactor", "pointsFactor", "researchPointsFactor"}) {
        balancing.set(factor, boom(realm));
    }
    return {{"startTime", realm.wholeFromNow(realm.roundStart)},
            {"era", realm.era},
            {"nextEra", realm.wholeFromNow(realm.roundStart + offsetOf(realm, realm.era + 1))},
            {"endgame", realm.stage != Stage::Eras},
            {"hasEnded", realm.stage == Stage::Ended},
            {"balancing", balancing},
            {"map", realm.map.name()},
            {"nextLocationTick", realm.wholeFromNow(realm.nextLocationTick)},
            {"nextScoreTick", realm.wholeFromNow(realm.nextScoreTick)}};
}

/// The client asks with its account's id until it has entered the game, and with its player's from then on.
const Player* playerOfUser(Realm& realm, int userId) {
    const int id = realm.accounts.contains(userId) ? realm.accounts.at(userId).playerId : userId;
    return realm.players.contains(id) ? &realm.player(id) : nullptr;
}

// Lists this one server, with figures relative to now.
Value serverList(Realm& realm, const Params& params, std::string_view) {
    const Player* known = playerOfUser(realm, params["userId"].toInt());
    // The client has only its built-in settings at this point, so `started` is in game time.
    const Value server = {{"id", SERVER_ID},
                          {"line", SERVER_ID},
                          {"name", SERVER_NAME},
                          {"url", realm.options.gameUrl},
                          {"online", true},
                          {"lastTimeActive", known ? std::min(realm.wholeFromNow(known->lastSeenAt), -1) : 0},
                          {"usersOnline", realm.channel.connections().size()},
                          {"usersActive", realm.players.size()},
                          {"era", realm.era},
                          {"started", std::floor(realm.roundStart - realm.now) - 1},
                          {"hasEnded", realm.stage == Stage::Ended}};
    return {{"servers", Value::array({server})}};
}

// Carries over the accounts, freed of their old players, and the sessions that stand for them.
// Accounts whose player was a neighbour are left out, and so are sessions without a kept account,
// such as those of guests. The loop copies each account because `exchange` reads the old player's
// id and clears it in one go.
void takeAccounts(Realm& realm, const State& previous) {
    for (auto [id, account] : previous.accounts) {
        const auto player = previous.players.find(std::exchange(account.playerId, 0));
        if (player == previous.players.end() || !player->second.isNeighbour) {
            realm.accounts[id] = account;
        }
    }
    for (const auto& [token, session] : previous.sessions) {
        if (realm.accounts.contains(session.accountId)) {
            realm.sessions[token] = session;
        }
    }
}

} // namespace

// The order matters: the seed and the last id are set before the era is opened and the neighbours
// settle, and the best ranks are noted once the neighbours are there. The ticks are set to one
// period from time 0, so the realm's clock has to stand at 0.
void begin(Realm& realm, const State& previous) {
    if (realm.map.colonies().empty()) {
        throw std::runtime_error("the map has no colony");
    }
    realm.mapFingerprint = realm.map.fingerprint();
    realm.randomState = realm.options.seed;
    // New ids start in the block of 1000 after the highest site's, so they cannot clash with the
    // map's: a highest site of 2345 gives 3001 as the first new id. Taking the previous round's
    // last id, if higher, avoids using its ids again.
    realm.lastId = std::max(previous.lastId, (realm.map.sites().rbegin()->first / ID_BLOCK + 1) * ID_BLOCK);
    takeAccounts(realm, previous);
    realm.nextPlayerTick = playerPeriod(realm);
    realm.nextLocationTick = locationPeriod(realm);
    realm.nextScoreTick = scorePeriod(realm);
    jumpToEra(realm, realm.options.era);
    neighbours::settle(realm);
    rankings::noteBestRanks(realm);
}

void advanceTo(Realm& realm, double time) {
    // In slices that end at the ticks; within one, it does not matter who is served first.
    while (realm.now < time) {
        // With a player tick every 60 seconds and a location tick every 100, going from 0 to 130
        // takes slices that end at 60, 100, 120 and 130.
        const double sliceEnd =
            std::min({time, realm.nextPlayerTick, realm.nextLocationTick, realm.nextScoreTick, nextChange(realm)});
        const double sliceStart = std::exchange(realm.now, sliceEnd);
        for (auto& [id, player] : realm.players) {
            habitat::advance(realm, player);
            research::advance(realm, player);
            // The start is excluded and the end included, so an end of plus that the clock passes
            // falls into exactly one slice and is told once.
            if (sliceStart < player.plusEnd && player.plusEnd <= sliceEnd) {
                bonuses::pushAttributes(realm, player);
            }
        }
        driving::advance(realm);
        runTicks(realm);
    }
}

// Also leads back from the endgame, as it resets the stage. The start is moved back by the era's
// offset, so the era has its full length ahead. The news counts eras from 1, the state from 0.
void jumpToEra(Realm& realm, int era) {
    require(era >= 0 && era <= lastEra(realm), Error::WRONG_PARAMS, "there is no such era");
    realm.stage = Stage::Eras;
    realm.era = era;
    realm.roundStart = realm.now - offsetOf(realm, era);
    economy::openEra(realm);
    realm.channel.pushToAll(Event::ERA_CHANGED, era);
    newsfeed::sendToAll(realm, {.kind = News::ERA_CHANGE, .vars = Value::array({era + 1})});
}

// Expects the endgame or the end. From an earlier era it goes through the last one first, so that
// `era` is right and that era is opened; the eras between are skipped without being opened.
void jumpToStage(Realm& realm, Stage stage) {
    if (realm.era < lastEra(realm)) {
        jumpToEra(realm, lastEra(realm));
    }
    realm.stage = stage;
    realm.roundStart = realm.now - offsetOf(realm, stage);
    rankings::noteBestRanks(realm);
    realm.channel.pushToAll(stage == Stage::Ended ? Event::GAME_ENDED : Event::ENDGAME_STARTED);
}

double boom(const Realm& realm) {
    return realm.stage == Stage::Eras ? 1 : ENDGAME_BOOM;
}

void addRoutes(Routes& routes) {
    routes.add("config/state", state);
    routes.addOpen(Service::Master, "servers", serverList);
}

} // namespace quellan::standin::round
