#pragma once

// How often a player has solved each tutorial, and the reward for the first time.

#include "standin/game/Routes.h"

namespace quellan::standin::tutorials {

void addRoutes(Routes& routes);

} // namespace quellan::standin::tutorials
