#include "game/effects/post/PostProcessingMixRenderer.h"

#include "game/world/WorldScene.h"
#include "system/gfx/Pass.h"

namespace quellan {

void PostProcessingMixRenderer::create() {
    QuadRenderer::create();
    mProgram = Programs::get(VERTEX_SHADER, "game/effects/post/mix.frag");
}

void PostProcessingMixRenderer::render() {
    if (!tex(SCENE) || !tex(BLURRED) || !tex(BLOOM) || !tex(DISTORTION)) {
        return;
    }
    setFragmentConstants(0, 0.5 / tex(BLURRED)->width(), 0.5 / tex(BLURRED)->height());
    setFragmentConstants(1, 1 - WorldScene::get().terrainFactor());
    drawQuad();
}

} // namespace quellan
