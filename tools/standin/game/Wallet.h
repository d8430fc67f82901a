#pragma once

// A player's balances. The client never changes one by itself, so every change is pushed.

#include "standin/game/Routes.h"

namespace quellan::standin::wallet {

void set(Realm& realm, Player& player, Resource resource, double amount);
/// Adds the amount, whatever the player's limits.
void grant(Realm& realm, Player& player, Resource resource, double amount);
/// Adds as much of the amount as the player's limit for the resource leaves room for.
void earn(Realm& realm, Player& player, Resource resource, double amount);
/// Takes the amount, or refuses the request: call it after all other checks, and before any change.
void charge(Realm& realm, Player& player, Resource resource, double amount);

bool isFull(Realm& realm, const Player& player, Resource resource);
Value record(const Player& player);

} // namespace quellan::standin::wallet
