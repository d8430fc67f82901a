#pragma once

#include "bake/meshes/Solid.h"
#include "bake/meshes/SurfaceSheet.h"

namespace quellan::bake {

/// Cuts the faces into triangles and lays them on the sheet, with the cells of patterns `grain` times their usual
/// size. Throws `std::length_error` when one mesh cannot hold them all.
MeshGeometry triangulate(const Solid& solid, const SurfaceSheet& sheet, double grain);

} // namespace quellan::bake
