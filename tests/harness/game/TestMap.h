#pragma once

// Small maps for tests, made straight in the world model. The ground is flat at height 0 unless a test shapes it.

#include <functional>

#include "game/world/data/TrackManager.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Factory.h"

namespace quellan::test {

Colony& addColony(int id, double x, double z);
Factory& addFactory(int id, LocationType type, double x, double z, int colonyId = 1);
/// A straight track with its costs and its ribbon.
Track& addTrack(int origin, int destination);

/// Gives the map a whole height field of 59 MB. The normals stay upright.
void shapeGround(const std::function<double(int x, int z)>& height);

} // namespace quellan::test
