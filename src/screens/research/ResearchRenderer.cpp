/*
 * Holds the scene of the tech tree for one visit at a time and hands out its nodes by tech id.
 * init fills it and unload empties it, while the camera controller from setUp outlives both. Nodes
 * are made on demand: showEra asks for the era's root, whose build calls back into getNode for all
 * that follows. The nodes reach the view and the screen through this class, so both must be in
 * place before the first node is made.
 */
#include "screens/research/ResearchRenderer.h"

#include <cstdint>
#include <memory>

#include "game/controller/CameraController.h"
#include "game/effects/SpriteRenderer.h"
#include "game/manager/StateManager.h"
#include "game/research/GridReliefRenderer.h"
#include "game/research/ResearchManager.h"
#include "screens/Root.h"
#include "screens/research/ResearchCenter.h"
#include "screens/research/ResearchScreen.h"
#include "support/Log.h"
#include "system/math/PerspectiveCamera.h"

namespace quellan {
namespace {

constexpr double CAMERA_PITCH = 40;
constexpr double MIN_DISTANCE = 15;
constexpr double DEFAULT_DISTANCE = 40;
constexpr double MAX_DISTANCE = 60;

constexpr double GRID_HALF_WIDTH = 500;
constexpr double GRID_CELLS = 150;
constexpr double ROOT_SIZE = 6;

} // namespace

void ResearchRenderer::setUp() {
    SceneRenderer::setUp();
    mCameraController =
        registerObject(make<CameraController>(0, 0, 0, CAMERA_PITCH, std::make_shared<PerspectiveCamera>()));
    CameraController& rig = *mCameraController;
    rig.setMinDistance(MIN_DISTANCE);
    rig.setMaxDistance(MAX_DISTANCE);
    rig.setDefaultDistance(DEFAULT_DISTANCE);
    rig.zoomToDefault(/*instant=*/true);
    rig.update();
    setRendererCamera(rig.camera());
}

void ResearchRenderer::init(int era, int targetTechId, int playerId) {
    // A visit may start while another is still open, so the old scene goes first.
    unload();
    mView = &ResearchManager::instance().getView(playerId);
    mResearchScreen = make<ResearchScreen>(mView.get());
    mGridRelief = make<GridReliefRenderer>();
    mGrid = make<SpriteRenderer>("compress/techtree_grid.atf", GRID_HALF_WIDTH, GRID_CELLS);
    addRenderChild(mGridRelief);
    addRenderChild(mGrid);
    showEra(era, targetTechId);
    Root::addBackScreen(mResearchScreen);
}

void ResearchRenderer::showEra(int era, int targetTechId) {
    killArray(mNodes);
    // The root node recognises itself by this phase when it picks its marker, so the phase is set
    // before getNode makes it.
    mResearchScreen->rootMarker().setPhase(era);
    if (ResearchNode* root = getNode(era * ResearchNode::IDS_PER_ERA)) {
        root->setSize(ROOT_SIZE);
        root->build();
        addRenderChild(root);
    }
    if (!focusOn(targetTechId)) {
        focusOn(mView->lastTechId());
    }
}

// The search uses the map and not getNode, which would make a node that is not part of the tree. A
// tech of an era other than the game's current one leaves the camera where it is.
bool ResearchRenderer::focusOn(int techId) {
    const auto found = mNodes.find(techId);
    if (found == mNodes.end() || found->second->tech()->phase() != StateManager::instance().phase()) {
        return false;
    }
    mCameraController->setTarget(found->second->pos());
    return true;
}

// The colour counts only when the node is made; a later call with another colour returns the node
// unchanged.
ResearchNode* ResearchRenderer::getNode(int techId, std::uint32_t color) {
    if (!mView) {
        return nullptr;
    }
    // Unknown ids are turned away before the map is indexed, since indexing would add an empty
    // entry that focusOn could find.
    if (!mView->getTech(techId)) {
        logWarning("Unknown tech {}", techId);
        return nullptr;
    }
    Ref<ResearchNode>& node = mNodes[techId];
    if (!node) {
        node = make<ResearchNode>(techId, color, mView.get());
    }
    return node;
}

void ResearchRenderer::unload() {
    killArray(mNodes);
    kill(mResearchScreen);
    kill(mGrid);
    kill(mGridRelief);
    mView = nullptr;
}

void ResearchRenderer::onDispose() {
    unload();
    SceneRenderer::onDispose();
}

} // namespace quellan
