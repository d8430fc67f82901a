#pragma once

#include "enums/GoodType.h"

namespace quellan {

class Location;
class Transporter;

/// The rules that the route estimate and the scout share.
namespace Haul {

/// How many times longer a leg takes with this good on board: 1 for a good that the transporter is built for.
double legFactor(const Transporter& transporter, GoodType good);

/// Seconds that loading takes at the location before efficiency; 0 while that is not known.
double waitTimeAt(const Location& location);

/// The costs of the way over the player's own tracks; NaN without one.
double distance(Location& from, Location& to);

} // namespace Haul
} // namespace quellan
