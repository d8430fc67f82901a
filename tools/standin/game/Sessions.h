#pragma once

// Tokens, and the ways into the game server: starting, logging in and linking a guest to an account.

#include <string>
#include <string_view>

#include "standin/game/Routes.h"

namespace quellan::standin::sessions {

/// Gives the new session's token.
std::string open(Realm& realm, Session session);

/// Null for a token that is unknown, or stands for none.
Account* findAccount(Realm& realm, std::string_view token);
Player* findPlayer(Realm& realm, std::string_view token);
/// Refuses the request where `findAccount` gives null.
Account& requireAccount(Realm& realm, std::string_view token);

void addRoutes(Routes& routes);

} // namespace quellan::standin::sessions
