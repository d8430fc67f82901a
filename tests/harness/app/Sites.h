#pragma once

// Reaching the habitat's build sites and the tech tree's nodes in the whole client, as a player would.

#include "game/controller/CameraController.h"
#include "harness/app/Game.h"
#include "screens/habitat/BuildingMiniInfo.h"
#include "screens/habitat/HabitatRenderer.h"
#include "screens/research/ResearchInfo.h"
#include "screens/research/ResearchRenderer.h"

namespace quellan::test {

/// Until the answers are in, and the camera has come to rest.
inline void comeToRest(Game& game) {
    game.settle();
    game.server.settle();
    for (int i = 0; i < 8; ++i) {
        game.frame(200);
    }
    game.settle();
}

/// Turns the habitat to a site, and gives its mini info.
inline BuildingMiniInfo& turnToSite(Game& game, int hotspotId) {
    HabitatRenderer::instance().centerOn(hotspotId);
    comeToRest(game);
    return *HabitatRenderer::instance().getHotspot(hotspotId)->miniInfo();
}

/// Moves the tech tree to a node, and gives its marker.
inline ResearchInfo& moveToTech(Game& game, int techId) {
    const ResearchNode& node = *ResearchRenderer::instance().getNode(techId);
    ResearchRenderer::instance().cameraController().setTarget(node.pos());
    comeToRest(game);
    return *node.researchInfo();
}

} // namespace quellan::test
