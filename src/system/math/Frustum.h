#pragma once

#include <array>
#include <cstddef>

#include "system/math/Plane3D.h"

namespace quellan {

struct M3D;

/// The six planes that bound a camera's view, for culling axis-aligned boxes. The tests are conservative: a box near
/// an edge may pass although it is not seen. A default frustum lets everything pass.
struct Frustum {
    enum Side { LEFT, RIGHT, BOTTOM, TOP, NEAR, FAR };

    std::array<Plane3D, 6> planes;

    static Frustum fromViewProjection(const M3D& m);

    const Plane3D& operator[](std::size_t side) const { return planes[side]; }

    /// Tests the four side planes only, as everything on the map does.
    bool sidesContain(const V3D& min, const V3D& max) const {
        return !planes[LEFT].excludes(min, max) && !planes[RIGHT].excludes(min, max) &&
               !planes[BOTTOM].excludes(min, max) && !planes[TOP].excludes(min, max);
    }
    bool sidesContain(const V3D& centre, double halfSize) const {
        const V3D half{halfSize, halfSize, halfSize};
        return sidesContain(centre - half, centre + half);
    }

    /// Tests all six planes.
    bool contains(const V3D& min, const V3D& max) const {
        return sidesContain(min, max) && !planes[NEAR].excludes(min, max) && !planes[FAR].excludes(min, max);
    }
};

} // namespace quellan
