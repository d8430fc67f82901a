/*
 * Turns the marker into a set of buttons for building a route while the Schedule screen is shown.
 * showRouteState exchanges the usual information for the route block and fills it from
 * ScheduleManager, and clicks hand their stops back to that manager. Its events lead through
 * showData to showRouteState again, so the click handlers need not refresh the buttons themselves.
 */
#include <iterator>
#include <string_view>

#include "game/manager/LocationManager.h"
#include "game/schedule/ScheduleManager.h"
#include "game/utils/GoodUtils.h"
#include "game/world/entities/Location.h"
#include "game/world/entities/Transporter.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/location/EconomyDisplay.h"
#include "screens/location/MiniLocationInfo.h"
#include "screens/transporter/route/Schedule.h"
#include "support/Numbered.h"
#include "system/UI/XButton.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

constexpr int LOAD_BUTTONS = 3;
constexpr std::string_view LOAD_BUTTON = "uiBtScheduleGood";
constexpr std::string_view UNLOAD_BUTTON = "uiBtScheduleUnloadGood";
constexpr std::string_view PARK_BUTTON = "uiBtSchedulePark";
constexpr int FRESH_DATA_AGE = 5000; ///< milliseconds
constexpr double UNWANTED_GOOD_ALPHA = 0.5;

} // namespace

void MiniLocationInfo::listenToRouteButtons() {
    for (int number = 1; number <= LOAD_BUTTONS; ++number) {
        onClick(numbered(LOAD_BUTTON, number), &MiniLocationInfo::loadGood);
    }
    onClick(UNLOAD_BUTTON, [this] {
        if (mLocation) {
            ScheduleManager::instance().unload(mLocation->id());
        }
    });
    onClick(PARK_BUTTON, [this] {
        if (mLocation) {
            // A stop that only parks is a load of NO_GOOD.
            ScheduleManager::instance().load(mLocation->id(), NO_GOOD);
        }
    });
}

// Needs a bound location, which onGuildChange checks before the call.
void MiniLocationInfo::showRouteState() {
    const ScheduleManager& route = ScheduleManager::instance();
    const bool editing = Schedule::isShown();
    setVisible("uiMiniInfo", !editing);
    setVisible("uiBtSelect", !editing);
    if (!editing) {
        mRouteBlock->removeFromParent();
        return;
    }
    addChild(mRouteBlock);
    mRouteBlock->setVisible(mLocation->isAccessible());

    // Only the colonies' layout has this button.
    const Transporter* first = route.transporters().front();
    // Parking is offered for the first stop only, while the schedule is still empty, and needs a
    // transporter whose icon it can show.
    mRouteBlock->setVisible(PARK_BUTTON, first && route.schedule().empty());
    if (first) {
        mRouteBlock->setImage("uiImgParkIcon", first->icon());
    }
    showUnloadButton(route.currentLoadType());
    showLoadButtons();
}

void MiniLocationInfo::showUnloadButton(GoodType good) {
    XDisplayObject& button = mRouteBlock->findSafe(UNLOAD_BUTTON);
    const bool wanted = mLocation->level() > 0 && mLocation->isInputGood(good);
    button.setVisible(wanted);
    if (!wanted) {
        return;
    }
    showGood(button, good);
    showStock(button, fillOf(*mLocation, good), mLocation->getStorageDelta(good) >= 0);
    button.setText("uiTxtPrice", Loca::currency(mLocation->getPrice(good)));
    // The age limit keeps this from going round in circles: a data update leads back here through
    // showData, and fresh data then asks for no more.
    if (mLocation->dataAge() > FRESH_DATA_AGE) {
        mLocation->updateData();
    }
}

// Loading is offered only while nothing is loaded and the route does not yet lead back to the
// colony. Otherwise canLoad is false and the loop hides all the buttons.
void MiniLocationInfo::showLoadButtons() {
    const ScheduleManager& route = ScheduleManager::instance();
    const bool canLoad =
        mLocation->level() > 0 && route.currentLoadType() == ScheduleManager::NOT_LOADING && !route.isBackToColony();
    const Location::Goods& goods = mLocation->output();
    for (int slot = 0; slot < LOAD_BUTTONS; ++slot) {
        XDisplayObject& button = mRouteBlock->findSafe(numbered(LOAD_BUTTON, slot + 1));
        const bool shown = canLoad && slot < std::ssize(goods) && GoodUtils::isGoodPhaseOk(goods[slot]);
        button.setVisible(shown);
        if (shown) {
            showGood(button, goods[slot]);
            button.setTooltip(GoodUtils::getName(goods[slot]));
            // A good without a connected consumer is dimmed but can still be clicked, so that
            // loadGood can explain in a pop-up why it adds no stop.
            button.setAlpha(LocationManager::isConsumerConnected(goods[slot]) ? 1 : UNWANTED_GOOD_ALPHA);
            // loadGood reads the good from here, so one handler serves all the slots.
            button.setData(goods[slot]);
        }
    }
}

void MiniLocationInfo::loadGood(XButton& button) {
    const GoodType good{button.data().toInt()};
    if (!LocationManager::isConsumerConnected(good)) {
        Root::addScreen(
            PopUp::createOkPopUp("SID_NO_CONSUMER_TITLE", "SID_NO_CONSUMER_MESSAGE", {}, GoodUtils::getIcon(good)));
    } else if (mLocation) {
        ScheduleManager::instance().load(mLocation->id(), good);
    }
}

} // namespace quellan
