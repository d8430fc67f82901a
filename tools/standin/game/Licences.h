#pragma once

// Container licences: a transporter carries one unit of a good for each licence of it that it holds.

#include "standin/game/Routes.h"

namespace quellan::standin::licences {

/// Those that none of the player's transporters holds.
int countFree(Realm& realm, const Player& player, int good);
/// Gives the transporter as many licences as it can use and get, for each good that its route loads.
void assign(Realm& realm, Transporter& transporter);
Value records(Realm& realm, const Player& player);

void addRoutes(Routes& routes);

} // namespace quellan::standin::licences
