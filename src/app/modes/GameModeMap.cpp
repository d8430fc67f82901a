/*
 * Starts the world and shows the planet with the world's own camera. The touch listener is added
 * to those of the base class, whose onExit releases them together.
 */
#include "app/modes/GameModeMap.h"

#include "app/WorldArrival.h"
#include "game/controller/Controller3D.h"
#include "game/profile/ProfileManager.h"
#include "game/world/World.h"
#include "game/world/renderer/WorldRenderer.h"
#include "system/dwh/TrackingManager.h"
#include "system/gfx/RenderManager.h"

namespace quellan {

void GameModeMap::onEnter() {
    World& world = World::instance();
    // Comes before init(), so that its listeners stand before the world can report success or
    // failure.
    WorldArrival::instance();
    world.init();
    if (ProfileManager::instance().firstStart()) {
        TrackingManager::instance().trackEvent("account", "firstTime", "gamemode map");
    }
    mCameraController = &world.cameraController();
    GameMode3D::onEnter();
    registerXEventListener(Controller3D::instance(), Controller3D::TOUCH_EVENT, &GameModeMap::onTouch);
}

SceneRenderer& GameModeMap::scene() const {
    return WorldRenderer::instance();
}

void GameModeMap::comeIntoView() {
    // Set only now, so the mode before keeps its background until the swap.
    RenderManager::instance().setClearColor(0);
    GameMode3D::comeIntoView();
}

void GameModeMap::onTouch(Controller3DEvent& event) {
    World::instance().touch(event.vector);
}

} // namespace quellan
