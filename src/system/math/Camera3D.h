#pragma once

#include "system/math/Base3D.h"
#include "system/math/Frustum.h"

namespace quellan {

/// A frame with a projection: `pos` is the eye and `fw` the viewing direction. Nothing is cached, so whoever culls
/// many objects takes `frustum()` once. Screen points run from -1 to 1, x to the right and y downward.
class Camera3D : public Base3D {
public:
    virtual ~Camera3D() = default;

    /// `roughUp` only has to point roughly upward.
    void lookAt(const V3D& at, const V3D& eye, const V3D& roughUp = V3D::Y_AXIS);

    double near() const { return mNear; }
    void setNear(double near) { mNear = near; }
    double far() const { return mFar; }
    void setFar(double far) { mFar = far; }

    M3D viewMatrix() const;
    /// Depth runs from 0 at the near distance to 1 at the far one.
    virtual M3D projectionMatrix() const = 0;
    M3D viewProjection() const { return viewMatrix() * projectionMatrix(); }
    Frustum frustum() const { return Frustum::fromViewProjection(viewProjection()); }

    /// The world direction through a screen point, scaled so that `pos + ray * t` lies at the view depth t.
    V3D getRay(double x, double y) const;
    /// The view-space point under the screen point (v.x, v.y) at the depth v.z.
    V3D unproject(const V3D& v) const;
    /// Tests the cube of half size `size` around `v` against the side planes.
    bool isFrustumVisible(const V3D& v, double size = 0) const { return frustum().sidesContain(v, size); }

private:
    double mNear = 0.1;
    double mFar = 100;
};

} // namespace quellan
