/*
 * Draws the terrain's chunks once more with a drifting dust texture, which the vertex shader
 * places with the help of the camera's position.
 */
#include "game/world/ground/StormRenderer.h"

#include "game/effects/Cycle.h"
#include "game/world/WorldScene.h"
#include "game/world/WorldSettings.h"
#include "game/world/ground/TerrainRenderer.h"
#include "system/gfx/Pass.h"

namespace quellan {
namespace {

/// In widths of the texture.
constexpr double DRIFT_PER_SECOND = 0.25;
constexpr double DRIFT_START = 0.15;

} // namespace

std::string StormRenderer::texturePath(const WorldSettings& look) const {
    // An empty path makes `adoptLook` return false, without loading a texture.
    return WorldScene::get().terrainMode() ? look.stormTex() : "";
}

void StormRenderer::drawLayers(TerrainRenderer& terrain) {
    // The drift covers one texture width in 4 seconds.
    setVertexConstants(5, DRIFT_START + cyclePhase(DRIFT_PER_SECOND));
    setVertexConstantV3D(6, RenderManager::instance().cameraPos());
    terrain.drawChunks();
}

} // namespace quellan
