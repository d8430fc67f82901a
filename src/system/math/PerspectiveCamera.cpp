/*
 * Builds a perspective projection from the vertical field of view and the proportions of the
 * render manager's view.
 */
#include "system/math/PerspectiveCamera.h"

#include <cmath>

#include "system/gfx/RenderManager.h"
#include "system/math/MathUtil.h"

namespace quellan {
namespace {

constexpr double DEFAULT_HEIGHT_PER_WIDTH = 768.0 / 1024.0;

double viewHeightPerWidth() {
    const RenderManager* manager = RenderManager::existing();
    // Without a manager, or with an empty view, the ratio falls back to 0.75.
    if (manager == nullptr || manager->view().isEmpty()) {
        return DEFAULT_HEIGHT_PER_WIDTH;
    }
    return manager->view().height / manager->view().width;
}

} // namespace

M3D PerspectiveCamera::projectionMatrix() const {
    const double zoom = 1 / std::tan(MathUtil::RAD(mFoV / 2));
    const double q = far() / (far() - near());
    // `m34` copies the view depth z into w, so the depth after division is q * (z - near) / z: 0
    // at the near distance and 1 at the far one.
    return {.m11 = zoom * viewHeightPerWidth(), .m22 = zoom, .m33 = q, .m43 = -near() * q, .m34 = 1, .m44 = 0};
}

} // namespace quellan
