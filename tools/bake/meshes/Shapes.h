#pragma once

#include <vector>

#include "bake/meshes/Solid.h"
#include "bake/meshes/Statement.h"

namespace quellan::bake {

/// The shape of the kit that a line of a recipe asks for, not yet placed.
Solid readShape(const Statement& line);

/// Where the line puts its shape or part: one transform for each copy.
std::vector<M3D> readPlacements(const Statement& line);

} // namespace quellan::bake
