#pragma once

#include "bake/map/Field.h"
#include "bake/toolbox/Image.h"

namespace quellan::bake::map {

/// The whole map as a shaded chart with north up, dim enough for the buttons on it to stand out.
Image drawMiniMap(const Field& heights);

} // namespace quellan::bake::map
