/*
 * Aims the camera, derives its view matrix and turns screen points into view-space points and
 * world rays.
 */
#include "system/math/Camera3D.h"

namespace quellan {

void Camera3D::lookAt(const V3D& at, const V3D& eye, const V3D& roughUp) {
    setTo(at - eye, roughUp, eye);
    repair();
}

M3D Camera3D::viewMatrix() const {
    M3D view = M3D::fromBase(ri, up, fw).transposed();
    // The inverse translation, measured along the camera's own axes: the eye lands on the origin.
    view.m41 = -dot(ri, pos);
    view.m42 = -dot(up, pos);
    view.m43 = -dot(fw, pos);
    return view;
}

V3D Camera3D::getRay(double x, double y) const {
    return transposedMatrix().transformDirection(unproject({x, y, 1}));
}

V3D Camera3D::unproject(const V3D& v) const {
    const double depth = v.z;
    // In a perspective view, clip x and y are the screen values times the depth; y also flips
    // because screen y runs downward.
    V3D point = projectionMatrix().inverted().transformPoint({v.x * depth, -v.y * depth, depth, 1});
    point.z = depth;
    return point;
}

} // namespace quellan
