#pragma once

// What buildings, research, the guild, plugins and the plus account do for a player.

#include "standin/game/Routes.h"

namespace quellan::standin::bonuses {

bool hasPlus(const Realm& realm, const Player& player);
/// Falls from 1 to 0 over a player's first days.
double newcomerFactor(const Realm& realm, const Player& player);

/// A whole number.
double attribute(Realm& realm, const Player& player, Attribute attribute);
/// How much more the player is paid for the good, as a fraction.
double priceBonus(Realm& realm, const Player& player, int good);

// The lists of the player record.
Value attributeRecords(Realm& realm, const Player& player);
Value modifierRecords(Realm& realm, const Player& player);
Value priceRecords(Realm& realm, const Player& player);

void pushAttributes(Realm& realm, const Player& player);

} // namespace quellan::standin::bonuses
