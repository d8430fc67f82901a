/*
 * Listens to the world settings from set-up on, and draws only while the latest answer of
 * `adoptLook` was yes.
 */
#include "game/world/EraPass.h"

#include "game/world/WorldSettings.h"

namespace quellan {

void EraPass::setUp() {
    Renderer::setUp();
    registerXEventListener(WorldSettings::instance(), WorldSettings::UPDATE_EVENT, &EraPass::onWorldUpdate);
}

void EraPass::onWorldUpdate() {
    mActive = adoptLook(WorldSettings::instance());
}

void EraPass::draw() {
    if (mActive && valid()) {
        drawActive();
    }
}

} // namespace quellan
