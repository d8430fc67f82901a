#pragma once

#include "system/math/Camera3D.h"

namespace quellan {

/// The camera of every 3D view. Its aspect is that of the render manager's view, also while drawing into a texture.
class PerspectiveCamera : public Camera3D {
public:
    /// The vertical field of view in degrees.
    double fov() const { return mFoV; }
    void setFov(double degrees) { mFoV = degrees; }

    M3D projectionMatrix() const override;

private:
    double mFoV = 40;
};

} // namespace quellan
