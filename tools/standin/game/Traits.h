#pragma once

// What a transporter can do and what it is worth, from its type, its owner's research and its plugin.

#include <vector>

#include "standin/game/Routes.h"

namespace quellan::standin::traits {

/// The indexes of the type's upgrades that the player has researched.
std::vector<int> upgrades(const Realm& realm, const Player& player, int type);

double value(Realm& realm, const Transporter& transporter, Trait trait);
int capacity(Realm& realm, const Transporter& transporter);
/// Track costs a second, with boost and wear.
double speed(Realm& realm, const Transporter& transporter);
/// Whether it carries a good that it is not built for, which slows it.
bool isRestricted(const Realm& realm, const Transporter& transporter);

bool isBonusType(int type);
/// What a new one costs the player.
double price(const Realm& realm, const Player& player, int type);
double repairCosts(Realm& realm, const Transporter& transporter);

} // namespace quellan::standin::traits
