#pragma once

// The location record, the choice of a colony, and connecting locations to a player's network.

#include "standin/game/Routes.h"

namespace quellan::standin::locations {

/// Whether the site is in the player's network, or one track away from it.
bool isAccessible(const Site& site, const Player& player);
/// How many players have their home in the colony.
int residents(const Realm& realm, int colonyId);

void addRoutes(Routes& routes);

} // namespace quellan::standin::locations
