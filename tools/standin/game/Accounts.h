#pragma once

// The account server. No social network or game centre stands behind it: their tokens are taken as identities.

#include "standin/game/Routes.h"

namespace quellan::standin::accounts {

/// An account that is not registered, and that no password opens.
Account& create(Realm& realm);

void addRoutes(Routes& routes);

} // namespace quellan::standin::accounts
