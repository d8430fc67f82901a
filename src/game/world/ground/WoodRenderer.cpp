#include "game/world/ground/WoodRenderer.h"

#include <algorithm>

#include "game/world/WorldScene.h"
#include "game/world/WorldSettings.h"
#include "game/world/ground/TerrainRenderer.h"
#include "support/Numbers.h"
#include "system/gfx/Pass.h"

namespace quellan {
namespace {

constexpr double MIN_SHELLS = 3;
constexpr double MAX_SHELLS = 8;
/// In world units.
constexpr double LOWEST_LIFT = 0.02;
constexpr double THICKNESS = 0.1;

/// The closer the camera, the more it takes to hide the gaps between them.
int shellCount(double cameraDistance) {
    return toInt(std::clamp(2 + 30 / cameraDistance, MIN_SHELLS, MAX_SHELLS));
}

} // namespace

std::string WoodRenderer::texturePath(const WorldSettings& look) const {
    return WorldScene::get().terrainMode() && look.groundDetail() ? look.woodTex() : "";
}

void WoodRenderer::drawLayers(TerrainRenderer& terrain) {
    const int shells = shellCount(WorldScene::get().cameraDistance());
    for (int shell = 0; shell < shells; ++shell) {
        setVertexConstants(5, LOWEST_LIFT + THICKNESS * shell / shells);
        terrain.drawChunks();
    }
}

} // namespace quellan
