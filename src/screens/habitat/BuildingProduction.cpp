/*
 * Shows how far one building's production has come and passes clicks on the collect buttons to
 * that building. Everything is read from the building: its update event redraws the whole block
 * and starts a new countdown, while tick() between updates only moves the bar and the running
 * amount. The block holds no production state of its own apart from the countdown.
 */
#include "screens/habitat/BuildingProduction.h"

#include <string>

#include "game/habitat/HabitatView.h"
#include "screens/habitat/Progress.h"
#include "system/UI/XButton.h"
#include "system/UI/XLibrary.h"
#include "system/clock/Countdown.h"
#include "system/config/ConfigManager.h"
#include "system/locale/Loca.h"

namespace quellan {
namespace {

/// From here on, two amounts fit side by side only in small type.
constexpr double LONG_AMOUNT = 10000;

} // namespace

std::string productionText(const HabitatBuilding& building, double amount) {
    switch (building.id()) {
        case BuildingType::POWERHOUSE:
        case BuildingType::SOLARSYSTEM:
            return Loca::currency(amount);
        case BuildingType::REFINERY:
            return Loca::translate("SID_TP") + " " + Loca::number(amount);
        default:
            return Loca::number(amount);
    }
}

BuildingProduction::BuildingProduction(XLibrary* miniInfo, HabitatBuilding* building)
    : XControlListener(miniInfo, templateLayout("tProductionBlock")), mBuilding(building) {}

void BuildingProduction::setUp() {
    XControlListener::setUp();
    onClick("uiBtCollect", &BuildingProduction::collect);
    onClick("uiBtCollectButton", &BuildingProduction::collect);
    onClick("uiBtMTXCollect", [this](XButton& button) { mBuilding->collectInstant(&button); });
    registerXEventListener(mBuilding, HabitatBuilding::UPDATE_EVENT, &BuildingProduction::updateDisplay);
    updateDisplay();
}

void BuildingProduction::updateDisplay() {
    // Zero remaining time picks the wobble, the glow and the green, whereas the collect button
    // follows readyForCollect(), which the building answers separately.
    const bool done = mBuilding->remainingProductionTime() == 0;
    setVisible("uiBtCollectButton", mBuilding->readyForCollect());
    setVisible("uiTxtProductionCountdown", !mBuilding->readyForCollect());
    restartCountdown();

    setText("uiTxtMTXCollectCost", Loca::mtx(ConfigManager::settings()["misc"]["tritiumProductionCollect"].toInt()));
    setVisible("uiBtMTXCollect", !done && mBuilding->isPlayer());
    setAnimation("uiImgCollect", done ? "wobble" : "");
    setImage("uiImgCollect", mBuilding->id() == BuildingType::REFINERY ? "nice_points" : "nice_money");
    findSafe("uiImgProgress").applyTemplate(done ? "tColorGreen" : "tColorYellow");
    setAnimation("uiImgProgress", done ? "glow" : "");
    // The full reward is compared, not the share so far, so the type size does not jump while the
    // amount climbs: 9999 gets the medium font, 10000 the small one.
    findSafe("uiTxtProductionInfo")
        .applyTemplate(mBuilding->productionReward() < LONG_AMOUNT ? "tFontMedium" : "tFontSmall");
    tick();
}

void BuildingProduction::restartCountdown() {
    const int remaining = mBuilding->remainingProductionTime();
    // Each update comes through here, so the old countdown has to go before a new one is tied to
    // the same text.
    kill(mCountdown);
    mCountdown = registerObject(make<Countdown>(remaining, true, findText("uiTxtProductionCountdown")));
    // The server tells only the owner that a production has finished.
    if (remaining > 0 && !mBuilding->isPlayer()) {
        registerXEventListener(mCountdown, Countdown::TICK_FINISHED_EVENT, [this] { mBuilding->view()->updateData(); });
    }
}

void BuildingProduction::tick() {
    // The building is held weakly and may be gone when the mini info ticks.
    if (!mBuilding) {
        return;
    }
    // A share of 0.25 of a reward of 1200 fills a quarter of the bar and puts 300 before the
    // slash.
    const double share = elapsedShare(mBuilding->remainingProductionTime(), mBuilding->productionIntervall());
    const double reward = mBuilding->productionReward();
    findSafe("uiImgProgress").setRelativeWidth(share);
    setText("uiTxtProductionInfo",
            productionText(*mBuilding, reward * share) + "/" + productionText(*mBuilding, reward));
}

void BuildingProduction::collect() {
    mBuilding->collect(findButton("uiBtCollect"));
}

} // namespace quellan
