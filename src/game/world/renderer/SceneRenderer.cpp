#include "game/world/renderer/SceneRenderer.h"

#include <cstdint>
#include <utility>

#include "system/gfx/RenderManager.h"
#include "system/gfx/texture/RenderTexture.h"

namespace quellan {

void SceneRenderer::draw() {
    const std::uint32_t frame = RenderManager::instance().frameCount();
    if (frame - std::exchange(mLastFrame, frame) > 1) {
        mWait = {};
    }
    if (mWait.isOver(*this)) {
        RenderObject::draw();
    }
}

void SceneRenderer::preDraw() {
    RenderManager& manager = RenderManager::instance();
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
