#pragma once

#include <span>

#include "system/math/M3D.h"

/// Quadratic and cubic Bezier curves over points and over whole matrices. `t` is not clamped: outside 0 to 1 the
/// polynomial goes on, which tracks use to look ahead of their end.
namespace quellan::Bezier {

constexpr V3D bezier2V3D(double t, const V3D& p1, const V3D& p2, const V3D& p3) {
    const double u = 1 - t;
    return p1 * (u * u) + p2 * (2 * t * u) + p3 * (t * t);
}

constexpr V3D bezier3V3D(double t, const V3D& p1, const V3D& p2, const V3D& p3, const V3D& p4) {
    const double u = 1 - t;
    return p1 * (u * u * u) + p2 * (3 * t * u * u) + p3 * (3 * t * t * u) + p4 * (t * t * t);
}

/// The quadratic curve whose control points are `v` transformed by each of the matrices.
V3D bezier2V3DByMatrix(const V3D& v, double t, const M3D& m1, const M3D& m2, const M3D& m3, bool translate = true);

/// The blends are taken entry by entry, so a blend of rotations is in general not a rotation.
M3D bezier2Matrix(double t, const M3D& m1, const M3D& m2, const M3D& m3);
M3D bezier3Matrix(double t, const M3D& m1, const M3D& m2, const M3D& m3, const M3D& m4);
/// Throws `std::invalid_argument` unless there are three or four matrices.
M3D bezierMatrix(double t, std::span<const M3D> matrices);

} // namespace quellan::Bezier
