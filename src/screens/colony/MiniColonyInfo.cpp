/*
 * Drives a colony's marker on the map. setUp() collects the parts that fade and the arrows, and
 * setID() asks the location for fresh data. showData() fills the slots of the primary goods and
 * derives the arrows' speed from the growth, which update() then uses to move them on.
 */
#include "screens/colony/MiniColonyInfo.h"

#include <iterator>
#include <string>

#include "game/utils/GoodUtils.h"
#include "game/world/entities/Location.h"
#include "screens/location/EconomyDisplay.h"
#include "screens/location/Growth.h"
#include "support/Numbered.h"
#include "system/clock/ClockManager.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

// Cycles of the arrows a second: at the start of a level, and what its whole progress adds.
constexpr double SLOWEST_GROWTH = 0.2;
constexpr double GROWTH_PER_LEVEL = 2;

} // namespace

void MiniColonyInfo::setUp() {
    MiniLocationInfo::setUp();
    mDetails.emplace_back(find("uiImgBG"));
    for (int number = 1; number <= GOOD_SLOTS; ++number) {
        const std::string button = numbered("uiBtGoodIn", number);
        mDetails.emplace_back(findSafe(button).find("uiAdditionalData"));
        onClick(button, &MiniColonyInfo::openGood);
    }
    mGrowthAnimation = find("uiGrowthAni");
    for (int arrow = 0; arrow < ARROWS; ++arrow) {
        mArrows[arrow] = find(numbered("uiImgGrowthArrow", arrow + 1));
    }
}

void MiniColonyInfo::setID(int locationId) {
    MiniLocationInfo::setID(locationId);
    // The id may have no location, in which case there is nothing to refresh.
    if (location()) {
        location()->updateData();
    }
}

void MiniColonyInfo::onViewModeChanged(ViewMode mode) {
    mFadeValue = 0;
    // A compactness of 0 gives the details full opacity, so each change of mode starts from the
    // detailed look.
    showFade(0);
    MiniLocationInfo::onViewModeChanged(mode);
}

void MiniColonyInfo::showFade(double compactness) {
    for (const Weak<XDisplayObject>& detail : mDetails) {
        detail->setAlpha(1 - compactness);
    }
}

void MiniColonyInfo::showData() {
    if (const Location* colony = location()) {
        for (int slot = 0; slot < GOOD_SLOTS; ++slot) {
            showPrimaryGood(*colony, slot);
        }
        mGrowthAnimation->setVisible(colony->xpAdded() > 0);
        // No progress gives 0.2 cycles a second, or one in five seconds; half a level gives 1.2
        // and a full one 2.2.
        mCyclesPerSecond = SLOWEST_GROWTH + GROWTH_PER_LEVEL * Growth(*colony, "colony").progress();
    }
    MiniLocationInfo::showData();
}

void MiniColonyInfo::showPrimaryGood(const Location& colony, int slot) {
    XDisplayObject& button = findSafe(numbered("uiBtGoodIn", slot + 1));
    const std::string routeIcon = numbered("uiImgScheduleIconIn", slot + 1);
    // A colony with two primary goods uses slots 0 and 1; the buttons and route icons numbered 3
    // and 4 are hidden.
    const bool known = slot < std::ssize(colony.primary());
    button.setVisible(known);
    mRouteBlock->setVisible(routeIcon, known);
    if (!known) {
        return;
    }
    const GoodType good = colony.primary()[slot];
    showGood(button, good, "uiImgButton", "uiImgIconIn");
    showStock(button, fillOf(colony, good), colony.getStorageDelta(good) > 0);
    button.setText("uiTxtPrice", Loca::currency(colony.getPrice(good)));
    button.setTooltip(GoodUtils::getName(good));
    button.setData(good);
    mRouteBlock->setImage(routeIcon, GoodUtils::getIcon(good));
}

void MiniColonyInfo::update() {
    MiniLocationInfo::update();
    // The cycles stand still while the arrows are hidden, and go on from there when they show
    // again.
    if (valid() && mGrowthAnimation->visible()) {
        animateGrowth();
    }
}

void MiniColonyInfo::animateGrowth() {
    mGrowthCycles += mCyclesPerSecond * ClockManager::instance().delta();
    for (int arrow = 0; arrow < ARROWS; ++arrow) {
        // Each arrow trails the one before by a fifth of a cycle: at 0.1 cycles the alphas are
        // 0.9, 0.7, 0.5, 0.3 and 0.1. The cycles keep adding up, so the argument later turns
        // negative.
        mArrows[arrow]->setAlpha(Utils::fmod(1 - static_cast<double>(arrow) / ARROWS - mGrowthCycles, 1));
    }
}

} // namespace quellan
