#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "standin/state/Account.h"
#include "standin/state/Community.h"
#include "standin/state/Location.h"
#include "standin/state/Player.h"
#include "standin/state/Transporter.h"

namespace quellan::standin {

enum class Stage { Eras, Endgame, Ended };

/// All that outlives a restart. Times are seconds of game time, which stands still while no server runs.
struct State {
    std::string mapFingerprint;
    double now = 0;
    std::uint32_t randomState = 0;
    /// Everything but locations draws its id from this counter, which starts above theirs.
    int lastId = 0;

    double roundStart = 0;
    int era = 0;
    Stage stage = Stage::Eras;
    double nextPlayerTick = 0;
    double nextLocationTick = 0;
    double nextScoreTick = 0;

    std::map<int, Account> accounts;
    /// By the fingerprint of their token.
    std::map<std::string, Session> sessions;
    std::map<int, Player> players;
    std::map<int, Transporter> transporters;
    std::map<int, Location> locations;
    std::map<int, Guild> guilds;
    /// Each player's news, oldest first.
    std::map<int, std::vector<Message>> inboxes;
    std::map<std::string, Chat> chats;

    QUELLAN_STORED(mapFingerprint, now, randomState, lastId, roundStart, era, stage, nextPlayerTick, nextLocationTick,
                   nextScoreTick, accounts, sessions, players, transporters, locations, guilds, inboxes, chats)
};

} // namespace quellan::standin
