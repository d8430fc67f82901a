#pragma once

// Transporters on their routes: leg by leg over the tracks, loading, delivering and wearing out.

#include <vector>

#include "standin/game/Routes.h"

namespace quellan::standin::driving {

/// Sends the transporter round the stops, or to park at the only one. It first ends a leg that it has begun, and loses
/// its cargo. Refuses a route that it cannot drive.
void start(Realm& realm, Transporter& transporter, std::vector<Stop> stops);

/// Brings every transporter up to the realm's time, and pushes the new legs.
void advance(Realm& realm);

} // namespace quellan::standin::driving
