#include "screens/map/Marker.h"

#include <cmath>

#include "system/UI/XUIManager.h"
#include "system/clock/DisposeManager.h"
#include "system/gfx/RenderManager.h"
#include "system/math/Camera3D.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

/// Texts stand on whole pixels. A panel that drifts moves by whole ones too, or its texts would twitch one by one.
double moveByPixels(double from, double to) {
    const double pixels = XUIManager::instance().scale();
    const double place = from + std::trunc((to - from) * pixels) / pixels;
    return std::isfinite(place) ? place : to; // A point right beside the eye has no place on the screen.
}

} // namespace

void Marker::setPerspectiveScale(double depth) {
    mPerspectiveScale = depth;
    setScale(0);
}

void Marker::update() {
    const bool placed = mTarget != nullptr;
    setVisible(placed && inView());
    if (placed) {
        followTarget();
    } else if (isClosed()) {
        DisposeManager::instance().add(this); // A fade that is not drawn would never end.
    }
    VeskScreen::update();
}

bool Marker::inView() const {
    return std::isnan(mVisibleReach) || mCamera->isFrustumVisible(*mTarget, mVisibleReach);
}

void Marker::followTarget() {
    const M3D viewProjection = mCamera ? mCamera->viewProjection() : RenderManager::instance().viewProjectionMatrix();
    const V3D projected = viewProjection.transformPoint(*mTarget + V3D{0, mOffsetY, 0});
    const double perDepth = 1 / projected.z;
    mScreenPosition = {(1 + projected.x * perDepth) / 2, (1 - projected.y * perDepth) / 2};
    if (!std::isnan(mPerspectiveScale)) {
        setScale(Utils::fClamp(mPerspectiveScale * perDepth, mPerspectiveMinScale, mPerspectiveMaxScale));
    }

    const Rectangle& canvas = XUIManager::instance().bounds();
    Point corner{mScreenPosition.x * canvas.width - width() / 2, mScreenPosition.y * canvas.height - height() / 2};
    if (std::isnan(mPerspectiveScale)) {
        corner = {moveByPixels(x(), corner.x), moveByPixels(y(), corner.y)};
    }
    setX(corner.x);
    setY(corner.y);
}

} // namespace quellan
