/*
 * Shows the tech tree of one player and one era on a background of its own. Defaults are resolved
 * in setUp, so the renderer is given an actual player and era on entering; leaving unloads the
 * scene and detaches it.
 */
#include "app/modes/GameModeResearch.h"

#include <cstdint>

#include "game/controller/CameraController.h"
#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "screens/research/ResearchRenderer.h"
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
    ResearchRenderer& scene = ResearchRenderer::instance();
    // The target is passed on unresolved, because its default stands for no tech.
    scene.init(mPhase, mTargetId, mPlayerId);
    mCameraController = &scene.cameraController();
    GameMode3D::onEnter();
}

SceneRenderer& GameModeResearch::scene() const {
    return ResearchRenderer::instance();
}

void GameModeResearch::comeIntoView() {
    RenderManager::instance().setClearColor(BACKGROUND_COLOR);
    GameMode3D::comeIntoView();
}

void GameModeResearch::onExit() {
    GameMode3D::onExit();
    if (ResearchRenderer* scene = ResearchRenderer::existing()) {
        scene->unload();
        scene->removeFromRenderParent();
    }
}

void GameModeResearch::onPosReset() {
    // Reached only when the map is out of view; until then a reset leads to the home colony
    // instead.
    mCameraController->setPos(V3D::ZERO);
}

} // namespace quellan
