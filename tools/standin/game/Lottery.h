#pragma once

// The lottery. Its prizes are the items of the catalogue that have a chance.

#include "standin/game/Routes.h"

namespace quellan::standin::lottery {

void addRoutes(Routes& routes);

} // namespace quellan::standin::lottery
