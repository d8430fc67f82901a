/*
 * Keeps the owner bar in step with the habitat on show. Stepping walks in a ring through the
 * guild's member ids, lets go of the present view and asks the manager to load the next. The
 * manager's event then leads to showCurrentView, which takes over the manager's current view and
 * names its owner. While a view is held, updates of its producing buildings refresh the money and
 * points indicators, and without one both are off.
 */
#include "screens/habitat/HabitatSwitch.h"

#include <algorithm>
#include <array>
#include <string_view>

#include "game/guild/GuildManager.h"
#include "game/habitat/HabitatManager.h"
#include "game/profile/ProfileManager.h"
#include "screens/TextFitting.h"
#include "screens/player/Avatar.h"
#include "system/UI/XButton.h"

namespace quellan {
namespace {

constexpr std::array PRODUCERS{BuildingType::SOLARSYSTEM, BuildingType::POWERHOUSE, BuildingType::REFINERY};
constexpr double ALPHA_WHEN_OFF = 0.5;

} // namespace

void HabitatSwitch::setUp() {
    VeskScreen::setUp();
    disableTransitions();
    // A failed load is handled like a new view. Stepping has already let go of the old view, so
    // otherwise the bar would stay without one.
    for (const EventType outcome : {HabitatManager::NEW_VIEW_EVENT, HabitatManager::LOAD_FAILED_EVENT}) {
        registerXEventListener(HabitatManager::instance(), outcome, &HabitatSwitch::showCurrentView);
    }
    onClick("uiBtPrevious", [this] { step(-1); });
    onClick("uiBtNext", [this] { step(1); });
    onClick("uiBtBoth", &HabitatSwitch::collectAll);
    load("HabitatSwitch.xml");
}

void HabitatSwitch::onLoadComplete() {
    VeskScreen::onLoadComplete();
    // The ids are copied once, so later changes in the guild do not reach this bar.
    for (const GuildMember& member : GuildManager::instance().members()) {
        mMembers.push_back(member.id);
    }
    mAvatar = find<Avatar>("uiAvatar");
    // Registered before setPlayerId hands the avatar its id, so that the report of the name cannot
    // come too early.
    registerXEventListener(mAvatar, Avatar::PLAYER_DATA_EVENT, [this] { showOwner(mAvatar->playerName()); });
    setPlayerId(HabitatManager::instance().currentUserId());
    setVisible("uiBtBoth", ProfileManager::instance().plusAccout());
    updateIndicators();
}

// For a player outside the guild both arrows are hidden and mIndex keeps its last value. The
// avatar is checked because it is empty until the layout has loaded.
void HabitatSwitch::setPlayerId(int playerId) {
    const auto member = std::ranges::find(mMembers, playerId);
    if (member != mMembers.end()) {
        mIndex = static_cast<int>(member - mMembers.begin());
    }
    const bool canStep = member != mMembers.end() && mMembers.size() > 1;
    setVisible("uiBtPrevious", canStep);
    setVisible("uiBtNext", canStep);

    // Stands in until the avatar reports the name. It has to come before the avatar gets its id,
    // or it could overwrite that name.
    showOwner(translate("SID_NA"));
    if (mAvatar && playerId > 0) {
        mAvatar->setPlayerId(playerId);
    }
}

void HabitatSwitch::showOwner(std::string_view name) {
    showShortened(*this, "uiTxtOwnerName", translate("SID_HABITAT_OWNER", {name}));
}

void HabitatSwitch::showCurrentView() {
    setView(&HabitatManager::instance().currentView());
    setPlayerId(mShownView->id());
}

// For each type the old building's listeners go before the new one's is added, so taking the same
// view again does not double them. mShownView must therefore keep the old view until the loop is
// done.
void HabitatSwitch::setView(HabitatView* view) {
    for (const BuildingType type : PRODUCERS) {
        releaseXEventListeners(mShownView ? mShownView->getBuilding(type) : nullptr);
        if (HabitatBuilding* building = view ? view->getBuilding(type) : nullptr) {
            registerXEventListener(building, HabitatBuilding::UPDATE_EVENT, &HabitatSwitch::updateIndicators);
        }
    }
    mShownView = view;
    updateIndicators();
}

void HabitatSwitch::updateIndicators() {
    setIndicator("uiBtMoney", mShownView && mShownView->collectableMoney());
    setIndicator("uiBtPoints", mShownView && mShownView->collectableTP());
}

void HabitatSwitch::setIndicator(std::string_view name, bool on) {
    XDisplayObject& indicator = findSafe(name);
    indicator.setAlpha(on ? 1 : ALPHA_WHEN_OFF);
    indicator.applyTemplate(on ? "tNormalColor" : "tGray");
    indicator.setEnabled(on);
}

void HabitatSwitch::step(int by) {
    if (const int count = static_cast<int>(mMembers.size()); count > 0) {
        // With the view gone, the indicators turn off and collectAll does nothing until the load
        // has ended.
        setView(nullptr);
        // Adding count keeps the sum from going negative. With five members, a step of -1 from
        // index 0 gives (0 - 1 + 5) % 5 = 4, the last one.
        mIndex = (mIndex + by + count) % count;
        HabitatManager::instance().loadView(mMembers[mIndex]);
    }
}

void HabitatSwitch::collectAll(XButton& button) {
    if (!mShownView) {
        return;
    }
    for (HabitatBuilding* building : mShownView->getBuildings()) {
        if (building->readyForCollect()) {
            building->collect(&button);
        }
    }
}

} // namespace quellan
