#pragma once

// The rankings of players, guilds and colonies, and the master server's ranking of accounts.

#include "standin/game/Routes.h"

namespace quellan::standin::rankings {

/// From 1.
int rankOf(Realm& realm, const Player& player);
void noteBestRanks(Realm& realm);

void addRoutes(Routes& routes);

} // namespace quellan::standin::rankings
