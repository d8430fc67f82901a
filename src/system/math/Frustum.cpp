/*
 * Derives the six planes that bound a view from sums and differences of the matrix columns.
 */
#include "system/math/Frustum.h"

#include "system/math/M3D.h"

namespace quellan {

Frustum Frustum::fromViewProjection(const M3D& m) {
    Frustum frustum;
    auto& planes = frustum.planes;
    // Clip x >= -w means that column 4 plus column 1 gives no negative value; the last term is
    // negated because `distanceTo` subtracts d.
    planes[LEFT].setTo(m.m14 + m.m11, m.m24 + m.m21, m.m34 + m.m31, -(m.m44 + m.m41));
    planes[RIGHT].setTo(m.m14 - m.m11, m.m24 - m.m21, m.m34 - m.m31, -(m.m44 - m.m41));
    planes[BOTTOM].setTo(m.m14 + m.m12, m.m24 + m.m22, m.m34 + m.m32, -(m.m44 + m.m42));
    planes[TOP].setTo(m.m14 - m.m12, m.m24 - m.m22, m.m34 - m.m32, -(m.m44 - m.m42));
    // Clip depth starts at 0 and not at -w, so column 3 alone bounds the near side.
    planes[NEAR].setTo(m.m13, m.m23, m.m33, -m.m43);
    planes[FAR].setTo(m.m14 - m.m13, m.m24 - m.m23, m.m34 - m.m33, -(m.m44 - m.m43));
    return frustum;
}

} // namespace quellan
