/*
 * Draws its ribbons at ground level, untinted and blended by their alpha, and only while the
 * terrain is shown.
 */
#include "game/world/ground/TrackRenderer.h"

#include <cstdint>

#include "game/world/WorldScene.h"

namespace quellan {

void TrackRenderer::draw() {
    constexpr std::uint32_t UNTINTED = 0xFFFFFFFF;
    if (WorldScene::get().terrainMode()) {
        setLiftAndTint(0, UNTINTED);
        drawRibbons(Blend::ONE_MINUS_SOURCE_ALPHA);
    }
}

} // namespace quellan
