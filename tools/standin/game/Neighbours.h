#pragma once

// The players whom the server plays, so that the world is not empty and a lone player finds partners.

#include "standin/game/Routes.h"

namespace quellan::standin::neighbours {

/// Settles them, with fleets at work, scores, guilds and investments. The first colony gets the most.
void settle(Realm& realm);
/// Their turn: they repair, agree to whatever they were asked, and join in the donations and factories that others
/// began.
void act(Realm& realm);

} // namespace quellan::standin::neighbours
