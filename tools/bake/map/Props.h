#pragma once

#include "bake/map/Settlement.h"
#include "game/world/terrain/GroundSpriteRecords.h"

namespace quellan::bake::map {

/// Strews ground sprites over the dry land, clear of sites, tracks and each other.
GroundSpriteRecords scatterProps(const Field& heights, const Settlement& settlement, int seed);

} // namespace quellan::bake::map
