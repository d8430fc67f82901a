#pragma once

// The tables and settings as the client gets them: in the time of its clock, whatever the speed of the game's.

#include "standin/game/Routes.h"

namespace quellan::standin::configuration {

void addRoutes(Routes& routes);

} // namespace quellan::standin::configuration
