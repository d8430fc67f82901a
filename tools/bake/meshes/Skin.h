#pragma once

#include <vector>

#include "bake/meshes/Solid.h"

namespace quellan::bake {

using Outline = std::vector<V3D>;

enum class Shading {
    Flat,
    /// Smooth, except across edges of 40 degrees and more, so that bevels stay crisp.
    Creased,
    Smooth,
};

/// Stretches a skin over a stack of outlines with the same number of points, and closes both ends unless they
/// meet. The faces look outward whichever way the outlines run. Every shape of the kit is made this way.
Solid skin(const std::vector<Outline>& outlines, Shading shading);

} // namespace quellan::bake
