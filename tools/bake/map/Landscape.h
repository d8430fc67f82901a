#pragma once

#include "bake/map/Field.h"
#include "bake/map/Plan.h"

namespace quellan::bake::map {

/// The heights of the land before anyone builds on it: one continent of low plains with mesas, ponds and craters,
/// whose regions are parted by ridges and sounds. What lies below 0 floods in the later eras.
Field shapeLandscape(const Plan& plan);

} // namespace quellan::bake::map
