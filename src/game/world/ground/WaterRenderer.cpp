/*
 * Draws the sea as one flat grid that is built once and never rewritten. `adoptLook` takes colour,
 * waves and sky from the era's settings, and `drawActive` moves the grid and its waves through
 * shader constants alone. The result depends on the terrain having been drawn into the same target
 * before, because its alpha decides how much water shows.
 */
#include "game/world/ground/WaterRenderer.h"

#include <cstdint>
#include <string>
#include <vector>

#include "game/effects/Cycle.h"
#include "game/world/WorldScene.h"
#include "game/world/WorldSettings.h"
#include "game/world/ground/GroundGrid.h"
#include "game/world/ground/GroundPass.h"
#include "system/debug/Console.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/gfx/texture/TextureCube.h"
#include "system/load/LoadingManager.h"
#include "system/math/Float3.h"

namespace quellan {
namespace {

// This makes 10,201 vertices, few enough for 16-bit indices.
constexpr GroundGrid PLANE{.columns = 101, .rows = 101};
/// Enough for the far corners of a wide window, as far out as the terrain is shown.
constexpr double PLANE_WIDTH = 220;

/// In widths of the texture a second.
constexpr Point LONG_WAVE_DRIFT{3.0 / 125, 3.0 / 100};
// The two waves never move in step: along the first axis the long one takes about 42 seconds for a
// width of the texture and the short one 25, and along the second they run in opposite directions.
constexpr Point SHORT_WAVE_DRIFT{3.0 / 75, -3.0 / 130};

double planeCoordinate(int line) {
    return (static_cast<double>(line) / PLANE.columns - 0.5) * PLANE_WIDTH;
}

} // namespace

void WaterRenderer::create() {
    std::vector<Float3> vertices;
    PLANE.forEachVertex([&](int x, int z) {
        vertices.push_back(Float3::from({planeCoordinate(x), 0, planeCoordinate(z)}));
    });
    mVertexBuffer = make<VertexBuffer>(PLANE.vertices(), 3);
    mVertexBuffer->write(0, vertices);

    std::vector<std::uint16_t> indices;
    PLANE.appendIndices(indices);
    mIndexBuffer = make<IndexBuffer>(3 * PLANE.triangles());
    mIndexBuffer->write(0, indices);

    mProgram = Programs::get("game/world/ground/water.vert", "game/world/ground/water.frag");
}

bool WaterRenderer::adoptLook(const WorldSettings& look) {
    // Without a sea nothing else is touched, so the environment map stays that of the last era
    // that had one.
    if (!look.water()) {
        return false;
    }
    mColor = static_cast<std::uint32_t>(look.waterColor());
    mNormalTex = loadTexture(look.waterNormalTex());
    RenderManager::instance().setTexDefaultEnvMap(LoadingManager::instance().getTextureCube(look.skyTex()));
    return true;
}

void WaterRenderer::drawActive() {
    RenderManager& manager = RenderManager::instance();
    GpuContext& gpu = gpuContext();
    gpu.setDepthTest(false, Compare::LESS_EQUAL);
    gpu.setCulling(Cull::BACK);
    // Where the terrain has left an alpha of 0.25, the pixel becomes a quarter water and three
    // quarters ground.
    gpu.setBlendFactors(Blend::DESTINATION_ALPHA, Blend::ONE_MINUS_DESTINATION_ALPHA);
    mVertexBuffer->bindStreams({3});
    setGroundConstants();
    // The vertices are laid out around the origin; this offset keeps the plane under the view.
    setVertexConstantV3D(5, WorldScene::get().viewCentre());
    setVertexConstants(6, cyclePhase(LONG_WAVE_DRIFT.x), cyclePhase(LONG_WAVE_DRIFT.y), cyclePhase(SHORT_WAVE_DRIFT.x),
                       cyclePhase(SHORT_WAVE_DRIFT.y));
    setVertexConstantV3D(7, manager.cameraPos());
    setFragmentColor(0, mColor);
    mProgram->apply(mNormalTex, manager.texDefaultEnvMap());
    mIndexBuffer->drawTriangles();
    Console::add3DStats(2);
    // Undoes the `false` from above, so that later passes don't inherit it.
    gpu.setDepthTest(true, Compare::LESS_EQUAL);
}

} // namespace quellan
