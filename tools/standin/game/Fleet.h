#pragma once

// The transporter record, and what a player does with transporters.

#include "standin/game/Routes.h"

namespace quellan::standin::fleet {

/// A new transporter, parked at the location.
Transporter& add(Realm& realm, const Player& owner, int type, int locationId);
Value record(Realm& realm, const Transporter& transporter);

void addRoutes(Routes& routes);

} // namespace quellan::standin::fleet
