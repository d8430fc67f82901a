#pragma once

#include "system/math/Bezier.h"

namespace quellan {

/// A rectangle of whole ground coordinates, edges included. The default is inside out, so that any point widens it.
struct GroundBounds {
    int minX = 2000;
    int minZ = 2000;
    int maxX = -2000;
    int maxZ = -2000;

    bool operator==(const GroundBounds&) const = default;
};

/// The cubic curve that a track follows, from its origin `p0` to its destination `p3`.
struct TrackCurve {
    /// The costs of a track are its length times this.
    static constexpr double TRACK_LENGTH_FACTOR = 2;
    /// How far to either side a ribbon is sampled, and the factor on it that gives the margin of the bounds.
    static constexpr double HALF_WIDTH = 3;
    static constexpr double REACH = 1.4;
    /// How far ahead, in t, the direction is taken.
    static constexpr double LOOK_AHEAD = 0.05;

    V3D p0, p1, p2, p3;

    V3D point(double t) const { return Bezier::bezier3V3D(t, p0, p1, p2, p3); }
    /// The frame at t: x along the curve, y straight up, z to the side.
    M3D matrix(double t, double lookAhead = LOOK_AHEAD) const;
    double costs() const;
    /// The bounds widened to hold the curve with its ribbon.
    [[nodiscard]] GroundBounds widen(GroundBounds bounds = {}) const;
};

} // namespace quellan
