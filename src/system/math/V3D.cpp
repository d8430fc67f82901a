#include "system/math/V3D.h"

#include "system/math/M3D.h"

namespace quellan {

V3D& V3D::multiplyMatrix(const M3D& m, bool translate) {
    return *this = translate ? m.transformPoint(*this) : m.transformDirection(*this);
}

V3D& V3D::rotate(const V3D& axis, double degrees) {
    return multiplyMatrix(M3D::createRotationMatrix(axis, degrees), false);
}

} // namespace quellan
