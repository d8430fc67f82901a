/*
 * Applies the player's camera input to a rig and swaps a mode's scene in when its load is done.
 * Entering registers the handlers on the shared controller, and leaving releases them. Each update
 * moves the mode's own camera first and then checks the arrival. Until the swap the map may still
 * be showing, so the handlers ask which rig is in view instead of using the mode's own.
 */
#include "app/modes/GameMode3D.h"

#include "game/controller/CameraController.h"
#include "game/controller/Controller3D.h"
#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/World.h"
#include "game/world/renderer/SceneRenderer.h"
#include "game/world/renderer/ViewRenderer.h"
#include "game/world/renderer/WorldRenderer.h"
#include "system/UI/XUIManager.h"

namespace quellan {
namespace {

/// It stays until the scene of the mode after it has arrived.
bool mapIsInView() {
    return WorldRenderer::instance().rendererParent() != nullptr;
}

void goHome() {
    TutorialManager::instance().solve(Tutorial::USE_MAP, false);
    World::instance().setCameraTarget(ProfileManager::instance().homeColonyId());
}

} // namespace

void GameMode3D::onEnter() {
    GameMode::onEnter();
    Controller3D& input = Controller3D::instance();
    registerXEventListener(input, Controller3D::DOUBLE_TOUCH_EVENT, &GameMode3D::onDoubleTouch);
    registerXEventListener(input, Controller3D::ZOOM_EVENT, &GameMode3D::onZoom);
    registerXEventListener(input, Controller3D::ZOOM_RESET_EVENT, &GameMode3D::onZoomReset);
    registerXEventListener(input, Controller3D::POS_RESET_EVENT, &GameMode3D::onReset);
    registerXEventListener(input, Controller3D::MOVE_EVENT, &GameMode3D::onDrag);
    registerXEventListener(input, Controller3D::ROTATE_EVENT, &GameMode3D::onRotate);
}

void GameMode3D::onExit() {
    GameMode::onExit();
    releaseXEventListeners(Controller3D::existing());
}

void GameMode3D::update() {
    moveCamera();
    // Before the interface's update, which then lays out what shows with the scene.
    if (mArrival && mArrival->isOver(*this)) {
        // Cleared first, so this happens once per mode, and arriving() is already false while the
        // scene comes into view.
        mArrival.reset();
        comeIntoView();
    }
}

void GameMode3D::moveCamera() {
    mCameraController->update();
}

bool GameMode3D::loadAhead() {
    // Kept in a variable so that && cannot skip a request: scene and interface are both asked on
    // each call, even while one of them is still missing.
    const bool sceneIsThere = scene().loadAhead();
    return XUIManager::instance().findSafe("uiScreensBack").loadAhead() && sceneIsThere;
}

void GameMode3D::comeIntoView() {
    Controller3D::instance().setCamera(mCameraController->camera());
    ViewRenderer::instance().showScene(scene());
}

CameraController* GameMode3D::rigInView() const {
    return mapIsInView() ? &World::instance().cameraController() : mCameraController.get();
}

void GameMode3D::onDrag(Controller3DEvent& event) {
    // The map is moved through the world and not through onMove, so it can still be dragged behind
    // an arriving mode whose own onMove does nothing.
    mapIsInView() ? World::instance().move(event.vector) : onMove(event);
}

void GameMode3D::onReset() {
    mapIsInView() ? goHome() : onPosReset();
}

void GameMode3D::onMove(Controller3DEvent& event) {
    mCameraController->moveAbsolut(event.vector);
}

void GameMode3D::onZoom(XEvent& event) {
    CameraController& rig = *rigInView();
    // The event carries a change, not a distance: at 50, a value of -5 asks for 45.
    rig.setDistance(rig.distance() + event.data.toNumber(0));
}

void GameMode3D::onRotate(XEvent& event) {
    rigInView()->rotateUp(event.data.toNumber(0));
}

void GameMode3D::onDoubleTouch(Controller3DEvent& event) {
    CameraController& rig = *rigInView();
    const V3D point = Controller3D::toScreenPoint(event.vector.x, event.vector.y);
    rig.setTarget(Controller3D::groundPoint(*rig.camera(), point));
    // Switches between the two ends. With a default distance of 100, a rig at 80 goes to the
    // maximum, while one at 100 or beyond goes to the minimum.
    if (rig.distance() < rig.defaultDistance()) {
        rig.zoomToMax();
    } else {
        rig.zoomToMin();
    }
}

void GameMode3D::onZoomReset() {
    // Written through a reference to the rig's target, so only the two directions change here; the
    // distance is left as it is.
    Base3D& target = rigInView()->targetBase();
    target.fw = CameraController::HOME_HEADING;
    target.up = V3D::Y_AXIS;
}

} // namespace quellan
