#pragma once

// The two meshes that are computed instead of modelled.

#include "bake/frame/Job.h"

namespace quellan::bake {

/// The globe of the start screens, with its textures. Its radius is 1.
void bakePlanet(const Workbench& bench);

/// The land around the habitat. The client gives it the ground texture of the era.
void bakeHabitatOutside(const Workbench& bench);

} // namespace quellan::bake
