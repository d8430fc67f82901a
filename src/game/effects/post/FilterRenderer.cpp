#include "game/effects/post/FilterRenderer.h"

#include "system/gfx/Pass.h"

namespace quellan {

void FilterRenderer::create() {
    QuadRenderer::create();
    mProgram = Programs::get(VERTEX_SHADER, mFragmentShader);
    if (!mResult) {
        mResult = registerObject(make<RenderTexture>(mSize.width, mSize.height, mSize.absolute));
    }
}

void FilterRenderer::render() {
    if (tex() == nullptr) {
        return;
    }
    RenderManager& manager = RenderManager::instance();
    manager.setRenderTexture(mResult, true);
    setConstants();
    drawQuad();
    manager.popRenderTexture();
}

double FilterRenderer::stagePixel() {
    return 1.0 / RenderManager::instance().getScreenWidth();
}

} // namespace quellan
