/*
 * Shows the progress of a construction and offers to finish or cancel it. An update event of the
 * building renews the countdown and the buttons, while tick() refreshes the bar and the label in
 * between.
 */
#include "screens/habitat/BuildingConstruction.h"

#include <string_view>

#include "game/Notices.h"
#include "game/habitat/HabitatBuilding.h"
#include "screens/habitat/Progress.h"
#include "system/UI/XButton.h"
#include "system/UI/XLibrary.h"
#include "system/clock/Countdown.h"
#include "system/locale/Loca.h"

namespace quellan {

std::string_view quickenLabel(const HabitatBuilding& building) {
    return building.canFinishInstantly() ? "SID_BUILD_INSTANT" : "SID_BUILD_QUICKEN";
}

BuildingConstruction::BuildingConstruction(XLibrary* miniInfo, HabitatBuilding* building)
    : XControlListener(miniInfo, templateLayout("tConstruction")), mBuilding(building) {}

void BuildingConstruction::setUp() {
    XControlListener::setUp();
    onClick("uiBtFinishInstant", [this](XButton& button) { mBuilding->finishInstant(&button); });
    onClick("uiBtCancelUpgrade", &BuildingConstruction::askToCancel);
    registerXEventListener(mBuilding, HabitatBuilding::UPDATE_EVENT, &BuildingConstruction::updateDisplay);
    updateDisplay();
}

void BuildingConstruction::updateDisplay() {
    // An update can also arrive when nothing is being built; the last display is then left as it
    // is.
    if (!mBuilding->underConstruction()) {
        return;
    }
    // The remaining time may have changed since, so the old countdown is replaced rather than
    // corrected.
    kill(mCountdown);
    mCountdown =
        registerObject(make<Countdown>(mBuilding->remainingContructionTime(), true, findText("uiTxtCountdown")));
    setVisible("uiBtCancelUpgrade", mBuilding->isPlayer());
    // A first construction, still at level 0, can be cancelled but not hurried from here.
    setVisible("uiBtFinishInstant", mBuilding->isPlayer() && mBuilding->level() > 0);
    setText("uiTxtMTXCost", Loca::number(mBuilding->mtxInstantFinishCosts()));
    tick();
}

void BuildingConstruction::tick() {
    if (mBuilding) {
        const double share = elapsedShare(mBuilding->remainingContructionTime(), mBuilding->buildTime());
        findSafe("uiImgProgress").setRelativeWidth(share);
        // Set again on each tick, so that the label follows a change of canFinishInstantly()
        // without an event.
        setText("uiTxtBuildText", quickenLabel(*mBuilding));
    }
}

void BuildingConstruction::askToCancel() {
    Notices::askOk("SID_CANCEL_BUILDING_UPGRADE_TITLE", "SID_CANCEL_BUILDING_UPGRADE_MESSAGE", "bt_round_white_habitat",
                   {this, [this] { mBuilding->cancel(); }});
}

} // namespace quellan
