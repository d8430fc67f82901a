/*
 * Offers the tests for requests and friendships, their confirmation, and the routes through which
 * players use them.
 */
#pragma once

// Friendships between players.

#include "standin/game/Routes.h"

namespace quellan::standin::friends {

bool hasAsked(const Player& asker, const Player& other);
bool areFriends(const Player& one, const Player& other);
void confirm(Realm& realm, Player& confirmer, Player& asker);

void addRoutes(Routes& routes);

} // namespace quellan::standin::friends
