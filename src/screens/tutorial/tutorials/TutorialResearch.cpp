/*
 * Leads the player in two steps to a tech: first to the button "uiBtResearchMode", then to the
 * research button of the node whose id stands in TutorialTargets.
 */
#include "screens/tutorial/tutorials/TutorialResearch.h"

#include "game/controller/CameraController.h"
#include "screens/GameModes.h"
#include "screens/research/ResearchInfo.h"
#include "screens/research/ResearchRenderer.h"
#include "screens/tutorial/TutorialTargets.h"

namespace quellan {

namespace {

class ChooseResearchStep : public TutorialStep {
public:
    explicit ChooseResearchStep(int step) : TutorialStep(step, "uiBtResearch", RIGHT) {}

    // Without the research view, the node or its info, the base class looks for the button by its
    // name alone.
    XDisplayObject* target() override {
        if (gameModes().view() == GameView::RESEARCH) {
            ResearchRenderer& scene = ResearchRenderer::instance();
            if (ResearchNode* node = scene.getNode(TutorialTargets::instance().researchTechId);
                node && node->researchInfo()) {
                // Runs on every call of target(), so the camera is sent to the node again each
                // time.
                scene.cameraController().setTarget(node->pos());
                return visibleIn(node->researchInfo(), targetName());
            }
        }
        return TutorialStep::target();
    }
};

} // namespace

void TutorialResearch::setUp() {
    addStep(1, "uiBtResearchMode");
    addStep<ChooseResearchStep>(2);
}

} // namespace quellan
