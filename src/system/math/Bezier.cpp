/*
 * Blends points and whole matrices with the weights of quadratic and cubic Bezier curves.
 */
#include "system/math/Bezier.h"

#include <stdexcept>

namespace quellan::Bezier {

V3D bezier2V3DByMatrix(const V3D& v, double t, const M3D& m1, const M3D& m2, const M3D& m3, bool translate) {
    // `multiplyMatrix` works in place, so each matrix gets its own copy of `v`.
    const auto transformed = [&](const M3D& m) { return V3D(v).multiplyMatrix(m, translate); };
    return bezier2V3D(t, transformed(m1), transformed(m2), transformed(m3));
}

M3D bezier2Matrix(double t, const M3D& m1, const M3D& m2, const M3D& m3) {
    const double u = 1 - t;
    M3D blend;
    for (const auto entry : M3D_ENTRIES) {
        // The weights add up to 1 (at t = 0.5 they are 0.25, 0.5 and 0.25), so a fourth column of
        // 0, 0, 0, 1 shared by the three matrices survives the blend.
        blend.*entry = u * u * m1.*entry + 2 * t * u * m2.*entry + t * t * m3.*entry;
    }
    return blend;
}

M3D bezier3Matrix(double t, const M3D& m1, const M3D& m2, const M3D& m3, const M3D& m4) {
    const double u = 1 - t;
    M3D blend;
    for (const auto entry : M3D_ENTRIES) {
        blend.*entry =
            u * u * u * m1.*entry + 3 * t * u * u * m2.*entry + 3 * t * t * u * m3.*entry + t * t * t * m4.*entry;
    }
    return blend;
}

M3D bezierMatrix(double t, std::span<const M3D> matrices) {
    // The count chooses the degree: three matrices make a quadratic curve, four a cubic one.
    switch (matrices.size()) {
        case 3:
            return bezier2Matrix(t, matrices[0], matrices[1], matrices[2]);
        case 4:
            return bezier3Matrix(t, matrices[0], matrices[1], matrices[2], matrices[3]);
        default:
            throw std::invalid_argument("invalid vector length");
    }
}

} // namespace quellan::Bezier
