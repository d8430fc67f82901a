#pragma once

#include <string>

#include "system/math/V3D.h"

namespace quellan {

/// A plane with the normal (a, b, c), which points to its inner side.
struct Plane3D {
    double a = 0;
    double b = 0;
    double c = 0;
    double d = 0;

    /// Stores the four values scaled so that the normal has unit length.
    void setTo(double newA, double newB, double newC, double newD) {
        const double length = V3D{newA, newB, newC}.length();
        *this = {newA / length, newB / length, newC / length, newD / length};
    }

    /// Negative outside.
    constexpr double distanceTo(const V3D& point) const { return a * point.x + b * point.y + c * point.z - d; }

    /// Whether the whole box lies outside. Bounds that are NaN never do.
    constexpr bool excludes(const V3D& min, const V3D& max) const {
        return distanceTo({a < 0 ? min.x : max.x, b < 0 ? min.y : max.y, c < 0 ? min.z : max.z}) < 0;
    }

    std::string toString() const;
};

} // namespace quellan
