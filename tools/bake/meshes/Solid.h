#pragma once

#include <string>
#include <vector>

#include "system/gfx/mesh/MeshGeometry.h"

namespace quellan::bake {

struct Corner {
    V3D position;
    V3D normal;
    /// 0 at the foot of its shape, 1 at the top. Plain surfaces darken toward the foot.
    double rise = 1;
};

/// A flat polygon, clockwise from outside, whose corners can all be seen from the first.
struct Face {
    static constexpr int NOT_A_FACET = -1;

    std::vector<Corner> corners;
    std::string surface;
    /// For a quad of a round shape, its place in its ring, so that a pattern runs on from one facet to the next. The
    /// first two corners are then its lower edge.
    int facet = NOT_A_FACET;

    /// As long as twice the area.
    V3D areaNormal() const;
    V3D centre() const;
    void flip();
};

/// Geometry while it is being modelled: faces that know their surface by name, and have no texture coordinates yet.
struct Solid {
    std::vector<Face> faces;

    /// The transform may stretch and mirror.
    Solid transformed(const M3D& transform) const;
    void add(const Solid& other);
    /// All zero when there is no face.
    MeshBounds bounds() const;
    /// Negative when the faces look inward.
    double volume() const;
};

} // namespace quellan::bake
