/*
 * Draws the terrain's chunks once more under a drifting shadow texture; `TerrainOverlay` sets the
 * GPU state around `drawLayers`.
 */
#include "game/world/ground/CloudShadowRenderer.h"

#include <string>

#include "game/effects/Cycle.h"
#include "game/world/WorldSettings.h"
#include "game/world/ground/TerrainRenderer.h"
#include "system/gfx/shader/ShaderConstants.h"

namespace quellan {
namespace {

/// In widths of the texture.
constexpr double DRIFT_PER_SECOND = 0.1;
constexpr double DRIFT_START = 0.15;

} // namespace

std::string CloudShadowRenderer::texturePath(const WorldSettings& look) const {
    return look.cloudShadowTex();
}

void CloudShadowRenderer::drawLayers(TerrainRenderer& terrain) {
    // Constants 0 to 4 hold the ground's matrix and light. The drift covers one texture width in
    // 10 seconds.
    setVertexConstants(5, DRIFT_START + cyclePhase(DRIFT_PER_SECOND));
    terrain.drawChunks();
}

} // namespace quellan
