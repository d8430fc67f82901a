#pragma once

#include <string>
#include <string_view>

#include "bake/toolbox/Color.h"

namespace quellan::bake {

/// What a pattern shows at one point.
struct Mark {
    /// Toward the surface's second colour.
    double second = 0;
    double brightness = 1;
    /// Above the surface, in widths of a cell.
    double height = 0;
    /// How much of a lit window is here.
    double lit = 0;
};

/// x and y count cells, to the right and down.
using Pattern = Mark (*)(double x, double y);

/// Null for an unknown name.
Pattern findPattern(std::string_view name);

/// What a face is made of: one line of assets/meshes/surfaces.txt, and its tile on the sheet.
struct Surface {
    /// Null for a plain surface.
    Pattern pattern = nullptr;
    Color color;
    Color secondColor;
    /// How much of the sky it mirrors.
    double shine = 0;
    /// It takes the tint of the mesh.
    bool painted = false;
    /// It is lit from every side.
    bool glows = false;
    /// The width of one cell of the pattern, in model units.
    double cell = 1;
    /// The surfaces that stand in on faces too narrow for the pattern, and on roofs (none: the pattern itself).
    std::string edge;
    std::string top;
    /// The top left of its tile, in pixels.
    int x = 0;
    int y = 0;
};

} // namespace quellan::bake
