#pragma once

// The in-game shop, whose offers and their contents stand in assets/tables/shop.json.

#include "standin/game/Routes.h"

namespace quellan::standin::shop {

/// Whether the offer can be had now; most can be had only once.
bool isOpen(Realm& realm, const Player& player, int offerId);
/// Hands over what the offer holds, and gives the id of its random plugin, or 0.
int deliver(Realm& realm, Player& player, int offerId);
void extendPlus(Realm& realm, Player& player, double seconds);

void addRoutes(Routes& routes);

} // namespace quellan::standin::shop
