#pragma once

#include "bake/frame/Source.h"

namespace quellan::bake::sprites {

/// Turns an ".icons" file, whose lines read `sprite icon [style] [colour]`, into an SVG source of symbols. Each symbol
/// stands on the line of its entry, so that errors point at the list.
Source iconListAsSvg(const Source& list);

} // namespace quellan::bake::sprites
