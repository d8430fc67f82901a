/*
 * Runs the detail panel of a building: what it is, what it gives, what it produces and what its
 * next step costs. handleButtons() turns clicks into calls on the building, and the building's
 * events close the panel or run updateDisplay(). That refills the rows one after the other from
 * the building's present state and stacks them last, since their visibility and heights decide the
 * height of the panel. The interval buttons are the exception: they are filled only when the
 * player opens the choice.
 */
#include "screens/habitat/HabitatSelector.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/controller/CameraController.h"
#include "game/habitat/HabitatBuilding.h"
#include "game/profile/BonusManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/data/TrackManager.h"
#include "screens/Root.h"
#include "screens/habitat/BuildingConstruction.h"
#include "screens/habitat/BuildingProduction.h"
#include "screens/habitat/HabitatRenderer.h"
#include "screens/habitat/ItemFactory.h"
#include "screens/overlay/Gameoverlay.h"
#include "support/Numbered.h"
#include "system/UI/XButton.h"
#include "system/UI/XContainer.h"
#include "system/UI/XList.h"
#include "system/UI/XUIManager.h"
#include "system/clock/Countdown.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

// The room that the overlay, which lies above the panel, takes at the edges.
constexpr double CLEAR_AT_LEFT = 504;
constexpr double CLEAR_AT_TOP = 144;
constexpr double CLEAR_AT_BOTTOM = 328;

constexpr double ROW_GAP = 16;
/// The title bar and the margins.
constexpr double FRAME_HEIGHT = 168;
constexpr std::size_t BONUS_LINES = 2;

constexpr std::size_t INTERVAL_BUTTONS = 3;

double rewardPerSecond(const HabitatBuilding::Production& interval) {
    return interval.time > 0 ? interval.reward / interval.time : 0;
}

constexpr std::string_view PLUS_ICON = "icon_veteran_pack_small";
constexpr double PLUS_RESEARCH_PERCENT = 25;
constexpr double PLUS_MONEY_LIMIT_PERCENT = 100;

} // namespace

HabitatSelector::HabitatSelector(const HabitatHotspot& hotspot, HabitatBuilding* building)
    : Marker(ScreenTraits{}), mBuilding(building) {
    // The position is copied, so the panel does not depend on the hotspot's lifetime.
    setTarget(std::make_shared<const V3D>(hotspot.base().pos));
}

void HabitatSelector::setUp() {
    Marker::setUp();
    setCamera(HabitatRenderer::instance().cameraController().camera());
    handleButtons();
    load("HabitatSelector.xml");
}

void HabitatSelector::handleButtons() {
    onClick("uiBtBuild", [this](XButton& button) { mBuilding->upgrade(&button); });
    onClick("uiBtBuildInstant", [this](XButton& button) { mBuilding->finishInstant(&button); });
    onClick("uiBtDestroy", [this](XButton& button) { mBuilding->destroy(&button); });
    onClick("uiBtCollect", [this](XButton& button) { mBuilding->collect(&button); });
    onClick("uiBtResearch", [] { gameModes().showResearch(); });
    onClick("uiBtItemFactory", [] { Root::addScreen(make<ItemFactory>()); });
    onClick("uiBtProductionChange", [this] { showIntervalChoice(true); });
    onClick("uiBtCloseIntervallSelection", [this] { showIntervalChoice(false); });
    // The buttons are named from 1, the list is indexed from 0.
    onClick("uiBtInt1", [this] { chooseInterval(0); });
    onClick("uiBtInt2", [this] { chooseInterval(1); });
    onClick("uiBtInt3", [this] { chooseInterval(2); });
}

void HabitatSelector::onLoadComplete() {
    Marker::onLoadComplete();
    registerXEventListener(mBuilding, HabitatBuilding::START_CONSTRUCTION_EVENT, &HabitatSelector::close);
    registerXEventListener(mBuilding, HabitatBuilding::FINISH_CONSTRUCTION_EVENT, &HabitatSelector::updateDisplay);
    registerXEventListener(mBuilding, HabitatBuilding::UPDATE_EVENT, &HabitatSelector::onBuildingUpdate);
    updateDisplay();
}

BuildingType HabitatSelector::id() const {
    return mBuilding ? mBuilding->id() : BuildingType{};
}

void HabitatSelector::setX(double x) {
    const double first = std::max(CLEAR_AT_LEFT, Gameoverlay::leftSide());
    const double last = XUIManager::instance().bounds().width - Gameoverlay::RIGHT_SIDE - width();
    // The right limit is applied last and so wins when the window is too narrow for both.
    // std::clamp would not do here, as it demands that the lower bound does not exceed the upper
    // one.
    Marker::setX(std::min(std::max(x, first), last));
}

void HabitatSelector::setY(double y) {
    // In a window 1080 high, a panel of 500 may start no lower than 1080 - 328 - 500 = 252, and no
    // higher than 144.
    const double last = XUIManager::instance().bounds().height - CLEAR_AT_BOTTOM - height();
    Marker::setY(Utils::fClamp(y, CLEAR_AT_TOP, last));
}

void HabitatSelector::onBuildingUpdate() {
    if (mBuilding->level() == 0) {
        close();
    } else {
        updateDisplay();
    }
}

void HabitatSelector::updateDisplay() {
    // The building is held weakly and may be gone, and the fields exist only once the layout has
    // loaded.
    if (!mBuilding || !screenLoaded()) {
        return;
    }
    showDescription();
    showBoni();
    showPlusBoni();
    showFunction();
    showNextStep();
    restartCountdowns();
    stackRows();
}

void HabitatSelector::showDescription() {
    const HabitatBuilding& building = *mBuilding;
    std::string description = translate(building.desc());
    if (id() == BuildingType::COM && building.isPlayer()) {
        description +=
            fmt::format("\n{} {}", translate("SID_SENDERS_USED"), TrackManager::instance().numUsedConnections());
    }
    setPlainText("uiTxtName", building.name());
    setPlainText("uiTxtDesc", description);
    setPlainText("uiTxtType", translate("SID_BUILDING") + " " +
                                  translate("SID_LEVEL_OF_LEVEL_SHORT", {building.level(), building.maxLevel()}));
    setVisible("uiBtDestroy", building.destroyable() && building.isPlayer());
}

void HabitatSelector::showBoni() {
    const std::vector<BuildingBonus> now = mBuilding->getBoni();
    const std::vector<BuildingBonus> next = mBuilding->getBoni(mBuilding->level() + 1);
    for (std::size_t i = 0; i < BONUS_LINES; ++i) {
        // Lines without a bonus are blanked, or a text from the previous state would stay: with
        // one bonus, the second of the two lines is emptied.
        setPlainText(numbered("uiTxtBonus", i), i < now.size() ? now[i].string() : "");
        setPlainText(numbered("uiTxtNextBonus", i), i < next.size() ? next[i].string() : "");
    }
    setVisible("uiCurrentBonus", !now.empty());
    setVisible("uiNextBonus", !mBuilding->maxed());
    setVisible("uiMaxedBlock", mBuilding->maxed() && !mBuilding->underConstruction());
    // The maxed block stands in for the next bonus and takes that block's width, or the whole row
    // if there is no current bonus beside it.
    findSafe("uiMaxedBlock").setRelativeWidth(now.empty() ? 1 : findSafe("uiNextBonus").relativeWidth());
}

void HabitatSelector::showFunction() {
    XDisplayObject& container = findSafe("uiFunctionContainer");
    // The element is made anew on each update, so the old one must go first or they would pile up.
    container.removeChildren();
    const auto add = [&](std::string_view name, std::string_view look) {
        XDisplayObject* element = container.addElement(*templateLayout(look));
        element->setName(name);
        container.setHeight(element->height());
    };
    // On somebody else's building the switch sees the zero value and falls to the default, which
    // leaves the container empty and hidden. This relies on none of the listed types having the
    // value zero.
    switch (mBuilding->isPlayer() ? id() : BuildingType{}) {
        case BuildingType::RESEARCH:
            add("uiResearch", "tResearch");
            break;
        case BuildingType::POWERHOUSE:
        case BuildingType::REFINERY:
        case BuildingType::SOLARSYSTEM:
            add("uiProduction", "tProduction");
            break;
        case BuildingType::ITEMFACTORY:
            add("uiItemFactory", "tItemFactory");
            break;
        default:
            break;
    }
    container.setVisible(container.numChildren() > 0);
    setText("uiTxtIntervall", Loca::time(mBuilding->productionIntervall()));
    setEnabled("uiBtProductionChange", !mBuilding->productionList().empty());
}

void HabitatSelector::showNextStep() {
    const HabitatBuilding& building = *mBuilding;
    const bool running = building.underConstruction();
    // At level 0 a first construction can still be running, so the panel shows its progress but
    // offers neither the upgrade nor the quicker finish.
    const bool upgradable = building.isPlayer() && building.level() > 0;
    setVisible("uiBuild", upgradable && !running && !building.maxed());
    setText("uiTxtPrice", Loca::currency(building.price()));
    setText("uiTxtReward", Loca::number(building.reward()));
    setText("uiTxtDuration", Loca::time(building.buildTime()));

    setVisible("uiConstruction", running);
    setVisible("uiMTXBuild", upgradable && running);
    setText("uiTxtMtxCost", Loca::number(building.mtxInstantFinishCosts()));
    setText("uiTxtMtxLabel", quickenLabel(building));
    setTooltip("uiBtBuildInstant", building.canFinishInstantly() ? "SID_TT_BUILD_HABITAT_BUILDING_INSTANT"
                                                                 : "SID_TT_BUILD_HABITAT_BUILDING_HALF");
}

void HabitatSelector::restartCountdowns() {
    // Both go before either is made, so a countdown whose process has ended does not stay on.
    kill(mBuildCountdown);
    kill(mProductionCountdown);
    if (mBuilding->underConstruction()) {
        mBuildCountdown = registerObject(
            make<Countdown>(mBuilding->remainingContructionTime(), true, findText("uiTxtBuildCountdown")));
    }
    if (mBuilding->inProduction()) {
        mProductionCountdown = registerObject(
            make<Countdown>(mBuilding->remainingProductionTime(), true, findText("uiTxtNextCollection")));
    }
}

void HabitatSelector::stackRows() {
    // Hidden rows take no room. Two visible rows of 100 and 50 land at 0 and 116 and leave y at
    // 182; the gap after the last row is taken off again, so the panel becomes 182 - 16 + 168 =
    // 334 high.
    double y = 0;
    const XDisplayObject& content = findSafe("uiContent");
    for (int i = 0; i < content.numChildren(); ++i) {
        XDisplayObject& row = *content.getChildAt(i);
        if (row.visible()) {
            row.setY(y);
            y += row.height() + ROW_GAP;
        }
    }
    setHeight(y - ROW_GAP + FRAME_HEIGHT);
}

void HabitatSelector::showIntervalChoice(bool shown) {
    if (shown) {
        fillIntervalButtons();
    }
    setVisible("uiProductionIntervallSelectionBlock", shown);
    setVisible("uiProductionIntervallInfoBlock", !shown);
}

void HabitatSelector::fillIntervalButtons() {
    const auto intervals = mBuilding->productionList();
    for (std::size_t i = 0; i < INTERVAL_BUTTONS; ++i) {
        XDisplayObject& button = findSafe(numbered("uiBtInt", i + 1));
        button.setVisible(i < intervals.size());
        // Must be skipped before the list is indexed: with two intervals, the third button has no
        // entry.
        if (!button.visible()) {
            continue;
        }
        // The middle interval is the yardstick.
        const double base = rewardPerSecond(intervals[intervals.size() > 1 ? 1 : 0]);
        // The ratio of the rates is shown. If the middle interval gives 7200 in 3600 seconds, the
        // yardstick is 2 per second, and one that gives 9000 in 1800 seconds shows 250 percent. A
        // lone interval is its own yardstick and shows 100 if it yields anything; a yardstick of
        // zero gives 0 instead of a division by zero.
        const double efficiency = base > 0 ? rewardPerSecond(intervals[i]) / base : 0;
        button.setText("uiTxtSelectIntervallReward", productionText(*mBuilding, intervals[i].reward));
        button.setText("uiTxtSelectIntervallDuration", Loca::time(intervals[i].time, Loca::COUNTDOWN_HHMM));
        button.setText("uiTxtSelectIntervallEfficiency", Loca::percentage(100 * efficiency));
    }
}

void HabitatSelector::chooseInterval(std::size_t index) {
    const auto onAnswer = [this](NetRequest& request) {
        // After a failed request the choice stays open, so the player can pick again.
        if (request.succeeded()) {
            showIntervalChoice(false);
        }
    };
    // The list is read again at the click, and the index is checked against it because it may have
    // changed since the buttons were filled.
    if (const auto intervals = mBuilding->productionList(); index < intervals.size()) {
        mBuilding->changeIntervall(intervals[index].id, {this, onAnswer});
    }
}

void HabitatSelector::showPlusBoni() {
    XList& list = *findList("uiBonusList");
    // Rows and height start from nothing on each update, because addBonusLine() adds to the height
    // it finds and the list shows only if that ends above zero.
    list.clearList(/*disposeRows=*/true);
    list.setHeight(0);
    const bool plus = mBuilding->isPlayer() && ProfileManager::instance().plusAccout();
    if (plus && id() == BuildingType::RESEARCH) {
        addBonusLine(AttributeType::RESEARCH_PER_DAY, Loca::percentage(PLUS_RESEARCH_PERCENT), PLUS_ICON);
        addModifierLines(AttributeType::RESEARCH_LIMIT);
        addModifierLines(AttributeType::RESEARCH_PER_DAY);
    } else if (plus && id() == BuildingType::BANK) {
        addBonusLine(AttributeType::MONEY_LIMIT, Loca::percentage(PLUS_MONEY_LIMIT_PERCENT), PLUS_ICON);
        addModifierLines(AttributeType::MONEY_LIMIT);
    } else if (plus && id() == BuildingType::COM) {
        addModifierLines(AttributeType::FACTORY_LIMIT);
    }
    list.setVisible(list.height() > 0);
}

void HabitatSelector::addModifierLines(AttributeType attribute) {
    for (const AttributeMod& mod : BonusManager::instance().getAttrib(attribute).dicMod()) {
        const std::string_view icon = mod.cause == "guild" ? "bt_round_blue_guild" : "";
        // One modifier can carry both parts and then fills two lines; a part that is zero gives
        // none. A factor of 0.1 appears as 10 percent.
        if (mod.add != 0) {
            addBonusLine(attribute, Loca::number(mod.add), icon);
        }
        if (mod.factor != 0) {
            addBonusLine(attribute, Loca::percentage(mod.factor * 100), icon);
        }
    }
}

void HabitatSelector::addBonusLine(AttributeType attribute, std::string_view amount, std::string_view icon) {
    constexpr double TALLEST_LIST = 250;
    const auto row = make<XContainer>(this, templateLayout("tBonus"));
    const std::string label = translate(fmt::format("SID_ATTRIB_{}", enumName(attribute)));
    row->setPlainText("uiTxtBonus", fmt::format("{} +{}", label, amount));
    row->setImage("uiImgIcon", icon);
    row->setVisible("uiImgIcon", !icon.empty());

    XList& list = *findList("uiBonusList");
    list.addContainer(row);
    // The list grows with its rows up to 250: with rows 60 high it goes 60, 120, 180, 240 and then
    // stays at 250, while further rows are still added to it.
    list.setHeight(std::min(TALLEST_LIST, list.height() + row->height()));
}

} // namespace quellan
