#pragma once

#include <cstdint>
#include <map>

#include "game/world/renderer/SceneRenderer.h"
#include "screens/GameModes.h"
#include "screens/research/ResearchNode.h"
#include "system/basic/Singleton.h"

namespace quellan {

class CameraController;
class GridReliefRenderer;
class ResearchScreen;

/// The 3D scene of one era's tech tree. Each visit fills and empties it, while its camera stays where it was left.
class ResearchRenderer : public SceneRenderer, public Singleton<ResearchRenderer> {
public:
    /// Builds the player's tree and opens the screen. The camera goes to the target, or else to the tech that was last
    /// worked on, provided that it belongs to the current era.
    void init(int era, int targetTechId, int playerId);
    /// Goes on to the tree of another era.
    void showEra(int era, int targetTechId = GameModes::DEFAULT);
    void unload();

    /// Made on first use, in the given colour. Null outside a visit, and for a tech that does not exist.
    ResearchNode* getNode(int techId, std::uint32_t color = ResearchNode::WHITE);
    const std::map<int, Ref<ResearchNode>>& nodes() const { return mNodes; }
    ResearchScreen* screen() const { return mResearchScreen; }
    CameraController& cameraController() const { return *mCameraController; }

protected:
    void setUp() override;
    void onDispose() override;

private:
    bool focusOn(int techId);

    Weak<ResearchView> mView;
    Ref<SpriteRenderer> mGrid;
    Ref<GridReliefRenderer> mGridRelief;
    Ref<ResearchScreen> mResearchScreen;
    Ref<CameraController> mCameraController;
    std::map<int, Ref<ResearchNode>> mNodes;
};

} // namespace quellan
