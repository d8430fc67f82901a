#pragma once

#include <vector>

#include "bake/map/Settlement.h"
#include "game/world/terrain/TerrainVertex.h"

namespace quellan::bake::map {

/// The vertices of the map in their order, with rock on the slopes, tints and baked light. One set serves all eras,
/// so the tints only vary the textures' colours, and give none of their own.
std::vector<TerrainVertex> paintVertices(const Field& heights, const Settlement& settlement, int seed);

} // namespace quellan::bake::map
