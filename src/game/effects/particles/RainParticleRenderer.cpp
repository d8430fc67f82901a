/*
 * Fills a box of side 1 evenly with starting points for `RainField`, and passes the terrain's
 * factor on as the opacity, read afresh in each draw.
 */
#include "game/effects/particles/RainParticleRenderer.h"

#include "game/effects/QuadBatch.h"
#include "game/world/WorldScene.h"
#include "game/world/WorldSettings.h"
#include "system/utils/Utils.h"

namespace quellan {

void RainParticleRenderer::create() {
    createStreaks("game/effects/particles/rain.vert", [] {
        return V3D{randomCentred(), Utils::random(), randomCentred()};
    });
}

bool RainParticleRenderer::adoptLook(const WorldSettings& look) {
    return look.rain() && WorldScene::get().terrainMode();
}

void RainParticleRenderer::drawActive() {
    drawStreaks(WorldScene::get().terrainFactor());
}

} // namespace quellan
