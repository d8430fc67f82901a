#pragma once

#include <numbers>

#include "system/math/Camera3D.h"

namespace quellan {

/// A camera without perspective, which sees `width` by `height` world units around its axis. Shadows are baked with it.
class OrthoCamera : public Camera3D {
public:
    double width() const { return mWidth; }
    void setWidth(double width) { mWidth = width; }
    double height() const { return mHeight; }
    void setHeight(double height) { mHeight = height; }

    M3D projectionMatrix() const override {
        const double r = 1 / (far() - near());
        return {.m11 = 2 / mWidth, .m22 = 2 / mHeight, .m33 = r, .m43 = -near() * r};
    }

private:
    double mWidth = 10;
    double mHeight = mWidth * std::numbers::sqrt2 / 2;
};

} // namespace quellan
