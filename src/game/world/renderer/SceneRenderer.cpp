/*
 * Brackets the drawing of the children between a push and a pop of the render texture.
 */
#include "game/world/renderer/SceneRenderer.h"

#include "system/gfx/RenderManager.h"
#include "system/gfx/texture/RenderTexture.h"

namespace quellan {

void SceneRenderer::preDraw() {
    RenderManager& manager = RenderManager::instance();
    // Pushed even when there is no target of its own, because `postDraw` pops in either case.
    manager.pushRenderTexture();
    if (RenderTexture* target = manager.renderTarget()) {
        manager.setRenderTexture(target);
        manager.clear();
    }
    RenderObject::preDraw();
}

void SceneRenderer::postDraw() {
    RenderObject::postDraw();
    RenderManager::instance().popRenderTexture();
}

} // namespace quellan
