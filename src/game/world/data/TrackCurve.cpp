/*
 * Works out a track curve's frame, costs and bounds from its four points alone, without any stored
 * state.
 */
#include "game/world/data/TrackCurve.h"

#include <algorithm>

#include "support/Numbers.h"

namespace quellan {
namespace {

constexpr double LENGTH_STEP = 0.001;
constexpr double BOUNDS_MARGIN = TrackCurve::REACH * TrackCurve::HALF_WIDTH;

} // namespace

M3D TrackCurve::matrix(double t, double lookAhead) const {
    const V3D here = point(t);
    // Near the end this samples beyond t = 1, where the polynomial simply goes on.
    const V3D direction = (point(t + lookAhead) - here).normalized();
    return M3D::fromBase(direction, V3D::Y_AXIS, cross(direction, V3D::Y_AXIS), here);
}

double TrackCurve::costs() const {
    // Rounding ends the walk at t = 0.999. The costs in existing maps were measured so, and it has to stay.
    double length = 0;
    V3D previous = point(0);
    for (double t = LENGTH_STEP; t <= 1; t += LENGTH_STEP) {
        const V3D here = point(t);
        length += distance(here, previous);
        previous = here;
    }
    // A straight, evenly paced track of length 100 measures 99.9 and so costs 199.8.
    return length * TRACK_LENGTH_FACTOR;
}

GroundBounds TrackCurve::widen(GroundBounds bounds) const {
    // For t from 0 to 1 the curve stays within the hull of its four points, so these are enough.
    // With the margin of 4.2, a point at x = 10 widens the bounds to 5 and 15.
    for (const V3D& p : {p0, p1, p2, p3}) {
        bounds.minX = std::min(bounds.minX, floorToInt(p.x - BOUNDS_MARGIN));
        bounds.minZ = std::min(bounds.minZ, floorToInt(p.z - BOUNDS_MARGIN));
        bounds.maxX = std::max(bounds.maxX, ceilToInt(p.x + BOUNDS_MARGIN));
        bounds.maxZ = std::max(bounds.maxZ, ceilToInt(p.z + BOUNDS_MARGIN));
    }
    return bounds;
}

} // namespace quellan
