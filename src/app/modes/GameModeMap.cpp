#include "app/modes/GameModeMap.h"

#include "app/WorldArrival.h"
#include "game/controller/Controller3D.h"
#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/World.h"
#include "game/world/renderer/ViewRenderer.h"
#include "game/world/renderer/WorldRenderer.h"
#include "system/UI/XUIManager.h"
#include "system/dwh/TrackingManager.h"
#include "system/gfx/RenderManager.h"

namespace quellan {

void GameModeMap::onEnter() {
    placeCompass(COMPASS_ON_MAP);
    World& world = World::instance();
    WorldArrival::instance().await(world);
    world.init();
    if (ProfileManager::instance().firstStart()) {
        TrackingManager::instance().trackEvent("account", "firstTime", "gamemode map");
    }
    RenderManager::instance().setClearColor(0);
    mCameraController = &world.cameraController();
    GameMode3D::onEnter();

    ViewRenderer::instance().addRenderChildAt(&WorldRenderer::instance(), 0);
    Controller3D::instance().setCamera(mCameraController->camera());
    registerXEventListener(Controller3D::instance(), Controller3D::TOUCH_EVENT, &GameModeMap::onTouch);

    XUIManager& ui = XUIManager::instance();
    ui.setVisible("uiBtOpenHabitat", true);
    ui.setVisible("uiBtOpenMap", false);
}

void GameModeMap::onExit() {
    GameMode3D::onExit();
    WorldRenderer::instance().removeFromRenderParent();
}

void GameModeMap::onTouch(Controller3DEvent& event) {
    World::instance().touch(event.vector);
}

void GameModeMap::onMove(Controller3DEvent& event) {
    World::instance().move(event.vector);
}

void GameModeMap::onPosReset() {
    TutorialManager::instance().solve(Tutorial::USE_MAP, false);
    World::instance().setCameraTarget(ProfileManager::instance().homeColonyId());
}

} // namespace quellan
