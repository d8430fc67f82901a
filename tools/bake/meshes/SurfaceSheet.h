#pragma once

#include <map>
#include <string>

#include "bake/frame/Source.h"
#include "bake/meshes/Surface.h"
#include "bake/toolbox/Image.h"

namespace quellan::bake {

/// The one sheet of tiles that textures every model. A patterned surface has a large tile, of which a face shows as
/// many whole cells as suit its size; a plain one has a small tile that darkens toward the bottom.
class SurfaceSheet {
public:
    static constexpr int SIDE = 1024;
    /// A patterned tile holds this many cells across and down, inside a margin of half a cell.
    static constexpr int CELLS = 7;
    /// Down to one pixel for each cell; below that, tiles would run into each other.
    static constexpr int MIP_LEVELS = 6;

    struct Coordinates {
        double u = 0;
        double v = 0;
    };

    explicit SurfaceSheet(const Source& list);

    bool has(const std::string& name) const { return mSurfaces.contains(name); }
    const Surface& surface(const std::string& name) const { return mSurfaces.at(name); }

    /// x and y count cells from the top left.
    static Coordinates inPattern(const Surface& surface, double x, double y);
    /// `rise` is 0 at the dark end.
    static Coordinates inPlain(const Surface& surface, double rise);

    Image paintColors() const;
    Image paintNormals() const;
    /// Red is the shine, green the share of the tint.
    Image paintMaterials() const;

private:
    using Shader = Color (*)(const Surface&, double x, double y);
    Image paint(Shader patterned, Shader plain) const;

    std::map<std::string, Surface> mSurfaces;
};

} // namespace quellan::bake
