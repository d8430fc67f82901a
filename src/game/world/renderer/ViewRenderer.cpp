/*
 * Draws the scene and the interface either straight to the screen or, with a render target, once
 * for each eye through the barrel pass.
 */
#include "game/world/renderer/ViewRenderer.h"

#include "system/gfx/RenderManager.h"
#include "system/gfx/pass/BarrelRenderer.h"
#include "system/gfx/texture/RenderTexture.h"

namespace quellan {

void ViewRenderer::setRenderTarget(RenderTexture* target) {
    mRenderTarget = target;
    // Made on the first call and kept from then on, even when the target is switched off.
    if (!mBarrel) {
        mBarrel = registerObject(make<BarrelRenderer>());
    }
    mBarrel->setTex(target);
}

void ViewRenderer::showScene(RenderObject& scene) {
    if (mScene) {
        mScene->removeFromRenderParent();
    }
    mScene = &scene;
    addRenderChildAt(&scene, 0);
}

void ViewRenderer::draw() {
    if (mRenderTarget) {
        drawEye(true);
        drawEye(false);
    } else {
        RenderObject::draw();
    }
}

void ViewRenderer::drawEye(bool left) {
    RenderManager& manager = RenderManager::instance();
    manager.setRenderTexture(mRenderTarget, true);
    manager.clear();
    RenderObject::draw();
    // Both eyes share one texture, so this eye has to be put out by the barrel pass before the
    // next one clears it. The pop comes first, so that the barrel doesn't draw into the texture it
    // reads.
    manager.popRenderTexture();
    mBarrel->setLeft(left);
    mBarrel->draw();
}

} // namespace quellan
