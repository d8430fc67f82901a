#include "app/modes/GameModeResearch.h"

#include "game/controller/CameraController.h"
#include "game/controller/Controller3D.h"
#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/renderer/ViewRenderer.h"
#include "system/UI/XUIManager.h"
#include "system/gfx/RenderManager.h"

namespace quellan {
namespace {

constexpr std::uint32_t BACKGROUND_COLOR = 0x0B1E14;

} // namespace

void GameModeResearch::setUp() {
    GameMode3D::setUp();
    if (mPlayerId == GameModes::DEFAULT) {
        mPlayerId = ProfileManager::instance().id();
    }
    if (mPhase == GameModes::DEFAULT) {
        mPhase = StateManager::instance().phase();
    }
}

void GameModeResearch::onEnter() {
    placeCompass(COMPASS_INDOORS);
    GameMode3D::onEnter();
    RenderManager::instance().setClearColor(BACKGROUND_COLOR);
    // PENDING(ResearchRenderer): ViewRenderer::instance().addRenderChildAt(scene, 0), init(mPhase, mTargetId,
    // mPlayerId), mCameraController = its rig, and Controller3D::instance().setCamera(mCameraController->camera())
    static_cast<void>(mTargetId);
    XUIManager::instance().setVisible("uiBtSearchGood", false);
}

void GameModeResearch::onExit() {
    GameMode3D::onExit();
    RenderManager::instance().setClearColor(BACKGROUND_COLOR);
    // PENDING(ResearchRenderer): unload() and removeFromRenderParent()
}

void GameModeResearch::onMove(Controller3DEvent& event) {
    if (mCameraController) {
        // A drag sends half of its way.
        mCameraController->moveAbsolut(event.vector * 2);
    }
}

void GameModeResearch::onPosReset() {
    if (mCameraController) {
        mCameraController->setPos(V3D::ZERO);
    }
}

} // namespace quellan
