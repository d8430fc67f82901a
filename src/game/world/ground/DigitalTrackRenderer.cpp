/*
 * Draws the pooled ribbons of the network's tracks with a path texture and a second one for the
 * lanes, and only in terrain mode.
 */
#include "game/world/ground/DigitalTrackRenderer.h"

#include "game/effects/Cycle.h"
#include "game/world/WorldScene.h"
#include "system/gfx/Pass.h"
#include "system/gfx/texture/Texture2D.h"

namespace quellan {
namespace {

/// In widths and in heights of the texture.
constexpr double LANE_OFFSET = 0.05;
constexpr double CREEP_PER_SECOND = 0.02;

} // namespace

void DigitalTrackRenderer::create() {
    createPool(PATH_TEXTURE);
    // Must follow `createPool`, which sets a program of its own that this one replaces.
    mProgram = Programs::get("game/world/ground/digitalRibbon.vert", "game/world/ground/digitalRibbon.frag");
    mLanes = loadTexture("compress/vesk_path_digital.atf");
}

void DigitalTrackRenderer::draw() {
    if (WorldScene::get().terrainMode()) {
        // The creep covers one texture height in 50 seconds.
        setVertexConstants(5, LANE_OFFSET, -cyclePhase(CREEP_PER_SECOND));
        drawRibbons(Blend::ONE_MINUS_SOURCE_ALPHA, mLanes);
    }
}

} // namespace quellan
