/*
 * Finds the elements that lead the player out of a scene and on to a location or the fleet's list.
 * A step whose `target()` returns null has nothing to mark at present, which is how steps for
 * other scenes stand back. `addWayToLocation()` combines three of them after clearing the map.
 */
#include "screens/tutorial/steps/CommonSteps.h"

#include <string>
#include <vector>

#include "game/habitat/HabitatManager.h"
#include "game/world/World.h"
#include "game/world/entities/EntityManager.h"
#include "screens/GameModes.h"
#include "screens/map/BaseSelector.h"
#include "screens/transporter/route/MiniSchedule.h"
#include "screens/tutorial/BaseTutorial.h"
#include "system/UI/XImage.h"
#include "system/locale/Loca.h"

namespace quellan {

XDisplayObject* CloseResearchStep::target() {
    return visibleIn(ui().find("uiImgResearchMenu"), targetName());
}

std::string LeaveSceneStep::text() const {
    return Loca::translate(gameModes().view() == GameView::RESEARCH ? "SID_TUT_CLOSE_RESEARCH"
                                                                    : "SID_TUT_LEAVE_HABITAT");
}

XDisplayObject* LeaveSceneStep::target() {
    if (gameModes().view() == GameView::HABITAT) {
        return HabitatManager::instance().showsOwnView() ? nullptr : visibleIn(&ui(), "uiBtOpenMap");
    }
    // The research tutorial takes place in this very view, so it must not lead the player out.
    const bool belongsThere = mTutorial == Tutorial::AVAILABLE_RESEARCH_POINTS;
    return belongsThere ? nullptr : visibleIn(ui().find("uiImgResearchMenu"), "uiBtClose");
}

std::vector<Value> ChooseLocationStep::textParams() const {
    return {EntityManager::instance().getName(mLocationId)};
}

XDisplayObject* ChooseLocationStep::target() {
    // The quick send takes the markers off the map, so there is nothing to mark while it is open.
    return visibleIn(&ui(), "uiMiniSchedule") ? nullptr : onMapMarker(mLocationId, targetName());
}

XDisplayObject* OpenTransporterListStep::target() {
    // The same button opens and closes the list, and its image tells which it would do now.
    auto* button = as<XImage>(TutorialStep::target());
    return button && button->image() != "ui_closelist" ? button : nullptr;
}

namespace {

/// Another entity's panel lies over the map, and the quick send takes the markers off it.
void clearMapFor(int locationId) {
    const auto* panel = as<BaseSelector>(BaseSelector::currentSelector());
    // A panel that already shows the wanted location stays open.
    if (panel && panel->entityId() != locationId) {
        BaseSelector::setSingletonScreen(nullptr);
    }
    if (MiniSchedule* quickSend = XScreen::openScreen<MiniSchedule>()) {
        quickSend->close();
    }
}

} // namespace

// The map is cleared and the camera moved at once, during the call, not when a step is reached.
// The steps take the numbers 1 to 3.
void addWayToLocation(BaseTutorial& tutorial, int locationId) {
    clearMapFor(locationId);
    World::instance().setCameraTarget(locationId);
    tutorial.addStep<ChooseLocationStep>(3, locationId);
    tutorial.addStep<CloseHabitatStep>(1);
    tutorial.addStep<CloseResearchStep>(2);
}

} // namespace quellan
