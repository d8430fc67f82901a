#pragma once

#include <string>

#include "standin/state/Stored.h"

namespace quellan::standin {

/// A person, as the account server knows them. A guest plays without one.
struct Account {
    int id = 0;
    std::string name;
    std::string email;
    /// Salted and hashed; empty when no password opens the account.
    std::string passwordHash;
    std::string socialId;
    std::string gameCenterId;
    bool registered = false;
    int playerId = 0;

    QUELLAN_STORED(id, name, email, passwordHash, socialId, gameCenterId, registered, playerId)
};

/// What a token stands for: an account, or else a player.
struct Session {
    int accountId = 0;
    int playerId = 0;

    QUELLAN_STORED(accountId, playerId)
};

} // namespace quellan::standin
