#pragma once

// Research points, which accrue with time, and the techs that they are put into.

#include <vector>

#include "standin/game/Routes.h"

namespace quellan::standin::research {

/// The techs that the player has paid for in full.
std::vector<const Value*> finishedTechs(const Realm& realm, const Player& player);
bool unlocksType(const Realm& realm, const Player& player, int transporterType);

void scheduleNextPoint(Realm& realm, Player& player, double after);
/// Hands out the points that have fallen due.
void advance(Realm& realm, Player& player);

void addRoutes(Routes& routes);

} // namespace quellan::standin::research
