/*
 * Lays a tinted texture over the terrain by drawing its chunks a second time. `adoptLook` loads
 * the texture that the derived class names, and `drawActive` prepares the state before it hands
 * over to `drawLayers`.
 */
#include "game/world/ground/TerrainOverlay.h"

#include <string>

#include "game/world/ground/GroundPass.h"
#include "game/world/ground/TerrainRenderer.h"
#include "system/gfx/texture/Texture2D.h"

namespace quellan {

void TerrainOverlay::setVertexShader(const char* path) {
    mProgram = Programs::get(path, "game/effects/tinted.frag");
}

bool TerrainOverlay::adoptLook(const WorldSettings& look) {
    const std::string path = texturePath(look);
    if (!path.empty()) {
        mTex = loadTexture(path);
    }
    return !path.empty();
}

void TerrainOverlay::drawActive() {
    if (!mTerrainRenderer) {
        return;
    }
    GpuContext& gpu = gpuContext();
    // The chunks already stand in the depth buffer at this very depth, so equal must pass and
    // nothing needs writing.
    gpu.setDepthTest(false, Compare::LESS_EQUAL);
    gpu.setCulling(Cull::BACK);
    gpu.setBlendFactors(Blend::SOURCE_ALPHA, Blend::ONE_MINUS_SOURCE_ALPHA);
    mTerrainRenderer->bindChunks();
    setGroundConstants();
    mProgram->apply(mTex);
    drawLayers(*mTerrainRenderer);
    gpu.setDepthTest(true, Compare::LESS_EQUAL);
}

} // namespace quellan
