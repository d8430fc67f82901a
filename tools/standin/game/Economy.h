#pragma once

// Colonies and factories: what they take, make and pay, and how they grow.

#include <vector>

#include "standin/game/Routes.h"

namespace quellan::standin::economy {

/// Sets every location up for the current era: what stands by now, and which goods it takes.
void openEra(Realm& realm);
/// Turns a building site into a factory of level 1.
void build(Realm& realm, Location& factory, double time);

/// The goods that can be fetched there now.
std::vector<int> outputs(const Realm& realm, const Location& location);
/// What the location can hold of each good.
double capacity(const Realm& realm, const Location& location);
/// How well a factory's stores are filled, from 0 to 1; one that needs nothing is full.
double supply(const Realm& realm, const Location& factory);
int maxColonyLevel(const Realm& realm);
/// The whole money that the player gets there for one unit.
double price(Realm& realm, const Location& location, const Player& player, int good);
/// The points that the next score tick pays for having delivered the amount of a primary good.
double scoreFor(const Realm& realm, int amount);

void receive(Realm& realm, Location& location, const Player& supplier, int good, int amount);
/// The location tick: goods are used up, prices follow the stocks, and what is supplied grows.
void consume(Realm& realm);
/// The score tick: colonies pay points for their primary goods, and the counts begin anew.
void payScores(Realm& realm);

} // namespace quellan::standin::economy
