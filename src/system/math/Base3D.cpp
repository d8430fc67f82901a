/*
 * Turns and repairs a frame's axes and streams the frame as floats.
 */
#include "system/math/Base3D.h"

namespace quellan {

void Base3D::rotate(const V3D& axis, double degrees) {
    // Built before any axis changes, because `axis` may be a reference to one of them, as it is
    // from `rotateFw`.
    const M3D rotation = M3D::createRotationMatrix(axis, degrees);
    fw = rotation.transformDirection(fw);
    up = rotation.transformDirection(up);
    ri = rotation.transformDirection(ri);
}

void Base3D::setRotation(const V3D& degrees) {
    identityOrientation();
    rotateFw(degrees.x);
    rotateUp(degrees.y);
    rotateRi(degrees.z);
}

void Base3D::repair() {
    fw.normalize();
    // An `up` parallel to `fw` gives a cross product of zero length, and `ri` and `up` become NaN.
    ri = cross(up, fw).normalized();
    up = cross(fw, ri).normalized();
}

void Base3D::read(ByteReader& stream) {
    for (V3D* vector : {&pos, &fw, &up, &ri}) {
        vector->read(stream);
    }
}

void Base3D::write(ByteWriter& stream) const {
    for (const V3D* vector : {&pos, &fw, &up, &ri}) {
        vector->write(stream);
    }
}

} // namespace quellan
