#include "game/effects/zoom/ZoomRenderer.h"

#include <initializer_list>

#include "game/effects/SpriteRenderer.h"
#include "game/effects/zoom/ConnectionRenderer.h"
#include "game/effects/zoom/ZoomGroundRenderer.h"
#include "game/effects/zoom/ZoomLocationRenderer.h"
#include "game/effects/zoom/ZoomTransporterRenderer.h"
#include "game/world/WorldScene.h"
#include "system/gfx/pass/QuadRenderer.h"
#include "system/gfx/texture/Texture2D.h"

namespace quellan {
namespace {

/// In world units.
constexpr double GRID_REACH = 5000;
constexpr double GRID_CELL = 2;

} // namespace

void ZoomRenderer::create() {
    const auto background = make<QuadRenderer>(Blend::SOURCE_ALPHA, Blend::ONE_MINUS_SOURCE_ALPHA);
    background->setTex(loadTexture("compress/techtree_zoom_background.atf"));
    mBackground = background;

    const auto grid = make<SpriteRenderer>("compress/techtree_grid.atf", GRID_REACH, 2 * GRID_REACH / GRID_CELL);
    grid->setDepthCompareMode(Compare::ALWAYS);
    mGrid = grid;

    for (const Ref<RenderObject>& layer : std::initializer_list<Ref<RenderObject>>{
             mBackground, mGrid, &ZoomGroundRenderer::instance(), &ConnectionRenderer::instance(),
             &ZoomLocationRenderer::instance(), &ZoomTransporterRenderer::instance()}) {
        addRenderChild(registerObject(layer));
    }
}

void ZoomRenderer::render() {
    const WorldScene& scene = WorldScene::get();
    if (!scene.zoomMode()) {
        return;
    }
    const double opacity = 1 - scene.terrainFactor();
    mBackground->setAlpha(opacity);
    mGrid->setAlpha(opacity);
    Renderer::render();
}

} // namespace quellan
