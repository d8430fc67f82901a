#include "screens/tutorial/steps/CommonSteps.h"

#include "game/world/World.h"
#include "game/world/entities/EntityManager.h"
#include "screens/tutorial/BaseTutorial.h"
#include "system/UI/XImage.h"

namespace quellan {

XDisplayObject* CloseResearchStep::target() {
    return visibleIn(ui().find("uiImgResearchMenu"), targetName());
}

std::vector<Value> ChooseLocationStep::textParams() const {
    return {EntityManager::instance().getName(mLocationId)};
}

XDisplayObject* ChooseLocationStep::target() {
    return visibleIn(&ui(), "uiMiniSchedule") ? nullptr : onMapMarker(mLocationId, targetName());
}

XDisplayObject* OpenTransporterListStep::target() {
    auto* button = as<XImage>(TutorialStep::target());
    return button && button->image() != "ui_closelist" ? button : nullptr;
}

void addWayToLocation(BaseTutorial& tutorial, int locationId) {
    World::instance().setCameraTarget(locationId);
    tutorial.addStep<ChooseLocationStep>(3, locationId);
    tutorial.addStep<CloseHabitatStep>(1);
    tutorial.addStep<CloseResearchStep>(2);
}

} // namespace quellan
