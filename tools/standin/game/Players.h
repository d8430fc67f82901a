#pragma once

// A player's start in the round, the player record, and what others get to know of a player.

#include <string>
#include <string_view>

#include "standin/game/Routes.h"

namespace quellan::standin::players {

/// A new player, with a habitat, a parked transporter and enough money to get going.
Player& create(Realm& realm, int colonyId);
std::string defaultName(int id);
/// Null when nobody has the name, in any case of its letters.
Player* findByName(Realm& realm, std::string_view name);

Value record(Realm& realm, Player& player);
void pushRecord(Realm& realm, Player& player);

void addRoutes(Routes& routes);

} // namespace quellan::standin::players
