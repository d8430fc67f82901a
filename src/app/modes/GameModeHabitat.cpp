/*
 * Shows one player's habitat under an overview screen. Entering borrows the renderer's camera and
 * adds the screen; when that is ready, the listeners are registered and the habitat is asked for.
 * Views that come in are compared with the wanted player, since one from an earlier visit may
 * arrive first. Leaving unloads the scene, removes the screen and releases the listeners on the
 * shared managers.
 */
#include "app/modes/GameModeHabitat.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <string>

#include "game/controller/CameraController.h"
#include "game/controller/Controller3D.h"
#include "game/habitat/HabitatManager.h"
#include "game/manager/StateManager.h"
#include "screens/GameModes.h"
#include "screens/Root.h"
#include "screens/habitat/HabitatOverview.h"
#include "screens/habitat/HabitatRenderer.h"
#include "support/GameRules.h"
#include "system/UI/XUIManager.h"
#include "system/UI/events/XUITouchEvent.h"
#include "system/input/InputManager.h"

namespace quellan {
namespace {

// The sign turns the camera against the drag: 10 pixels to the right give -3 degrees.
constexpr double DEGREES_PER_PIXEL = -0.3;

/// The planet on the button that leads back to the map grows greener in three steps.
std::string mapButtonPicture() {
    constexpr double LAST = 3;
    const double progress = static_cast<double>(StateManager::instance().phase()) / ERA_COUNT;
    // A progress of 0 gives picture 1; 0.25 gives 1.5, which rounds to 2; 0.75 gives 2.5, which
    // rounds to 3. The cap keeps a progress above 1 at picture 3.
    return fmt::format("compress/bt_vesksurface{}.atf", std::lround(std::min(LAST, 1 + (LAST - 1) * progress)));
}

} // namespace

void GameModeHabitat::onEnter() {
    mCameraController = &HabitatRenderer::instance().cameraController();
    GameMode3D::onEnter();
    mHabitatOverview = Root::addBackScreen(make<HabitatOverview>(Callback<>{this, &GameModeHabitat::onOverviewReady}));
}

void GameModeHabitat::onOverviewReady() {
    XUIManager& ui = XUIManager::instance();
    ui.findSafe("uiBtOpenMap").setImage("uiIcon", mapButtonPicture());

    registerXEventListener(ui, XUITouchEvent::TOUCH_OUTSIDE, [this] { mTouchDown = true; });
    registerXEventListener(ui, XUITouchEvent::TOUCH_FINISHED, [this] { mTouchDown = false; });
    registerXEventListener(ui, XUITouchEvent::TOUCH_MOVE_OUTSIDE, &GameModeHabitat::onPointerMove);
    // Moves over the interface count too, so a drag that began outside it keeps turning the camera
    // when the pointer crosses a control.
    registerXEventListener(ui, XUITouchEvent::TOUCH_MOVE, &GameModeHabitat::onPointerMove);

    // Until a habitat has been shown, a failure would leave the player in an empty dome.
    HabitatManager& habitats = HabitatManager::instance();
    registerXEventListener(habitats, HabitatManager::LOAD_FAILED_EVENT, [] { gameModes().showMap(); });
    registerXEventListener(habitats, HabitatManager::NEW_VIEW_EVENT, &GameModeHabitat::onNewView);
    // Asked for last, so that both listeners stand before an answer or a failure can come.
    habitats.loadView(mPlayerId);
}

SceneRenderer& GameModeHabitat::scene() const {
    return HabitatRenderer::instance();
}

bool GameModeHabitat::loadAhead() {
    // Asked before the base class, so that the controls are requested even while the scene is
    // still missing.
    const bool controlsAreThere = XUIManager::instance().findSafe("uiModeHabitat").loadAhead();
    return GameMode3D::loadAhead() && controlsAreThere;
}

void GameModeHabitat::onNewView() {
    HabitatManager& habitats = HabitatManager::instance();
    if (habitats.currentUserId() == mPlayerId) {
        // With the wanted habitat there, a later failure must no longer send the player to the
        // map, nor a later view start another load.
        releaseXEventListeners(&habitats);
    } else {
        habitats.loadView(mPlayerId); // The answer to an earlier visit has kept this one waiting.
    }
}

void GameModeHabitat::onPointerMove(XUITouchEvent& event) {
    // Before the arrival the habitat's camera would turn unseen. Two or more touch points are not
    // a drag.
    if (!arriving() && mTouchDown && InputManager::instance().getNumTouchPoints() < 2) {
        mCameraController->rotateUp(DEGREES_PER_PIXEL * event.deltaX);
    }
}

void GameModeHabitat::onExit() {
    GameMode3D::onExit();
    if (HabitatRenderer* scene = HabitatRenderer::existing()) {
        scene->unload();
        scene->removeFromRenderParent();
    }
    kill(mHabitatOverview);
    releaseXEventListeners(XUIManager::existing());
    releaseXEventListeners(HabitatManager::existing());
}

} // namespace quellan
