// The tables and settings as the client gets them: in the time of its clock, whatever the speed of the game's.
#pragma once

#include "standin/game/Routes.h"

namespace quellan::standin::configuration {

void addRoutes(Routes& routes);

} // namespace quellan::standin::configuration
