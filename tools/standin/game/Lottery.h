// The lottery. Its prizes are the items of the catalogue that have a chance.
#pragma once

#include "standin/game/Routes.h"

namespace quellan::standin::lottery {

void addRoutes(Routes& routes);

} // namespace quellan::standin::lottery
