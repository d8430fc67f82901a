/*
 * Draws a 3D object between the elements of the interface. `draw` places a mesh in front of the
 * hook's camera, lets listeners adjust it, and then draws the object with that camera's
 * projection, restoring the interface's render state afterwards. Without a valid object and a
 * camera it draws nothing.
 */
#include "system/UI/XRendererHook.h"

#include "system/UI/XUIManager.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/math/Camera3D.h"

namespace quellan {

namespace {

/// The hook's own alpha does not fade the model, which goes at once below this.
constexpr double LOWEST_ALPHA = 0.1;
constexpr double DISTANCE_FROM_CAMERA = 15;

} // namespace

void XRendererHook::setExtraRenderer(RenderObject* object) {
    mExtraRenderer = object;
}

bool XRendererHook::loadAhead() {
    return !mExtraRenderer || mExtraRenderer->loadAhead();
}

void XRendererHook::draw() {
    if (!visible() || !(alpha() > LOWEST_ALPHA) || !canDraw()) {
        return;
    }
    if (auto* mesh = as<Mesh3D>(mExtraRenderer)) {
        place(*mesh);
    }
    dispatchSimpleXEvent(PREDRAW);
    // Asked again, because a listener may have taken away or disposed the object.
    if (canDraw()) {
        drawObject();
    }
}

bool XRendererHook::canDraw() const {
    return mCamera && mExtraRenderer && mExtraRenderer->valid();
}

void XRendererHook::place(Mesh3D& mesh) {
    const M3D& parentToCanvas = RenderManager::instance().translationMatrix();
    const Rectangle& canvas = XUIManager::instance().bounds();
    const double across = (parentToCanvas.m41 + x()) / canvas.width;
    const double down = (parentToCanvas.m42 + y()) / canvas.height;
    mesh.setLocalScale(scale() * (mScaleable ? parentToCanvas.m11 : 1));
    // Shares of the canvas from 0 to 1 become -1 to 1. A parent at 400 with x 80 on a canvas 960
    // wide gives 0.5 and thus 0, the middle.
    mesh.base().pos = mCamera->pos + mCamera->getRay(2 * across - 1, 2 * down - 1) * DISTANCE_FROM_CAMERA;
}

void XRendererHook::drawObject() {
    RenderManager& renderManager = RenderManager::instance();
    renderManager.pushViewProjection();
    renderManager.pushTranslationMatrix();
    renderManager.viewProjectionMatrix() = mCamera->viewProjection();
    // The mesh's position already includes the parent's offset, which must not be applied twice.
    renderManager.translationMatrix().identity();
    renderManager.replaceAlpha(mStaysOpaque ? 1 : renderManager.getAlpha());
    mExtraRenderer->draw();
    renderManager.popAlpha();
    renderManager.popTranslationMatrix();
    renderManager.popViewProjection();
    XUIManager::instance().setupRenderer();
}

} // namespace quellan
