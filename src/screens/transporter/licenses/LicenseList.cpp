/*
 * Holds a row for each good so far, in the order that the player has chosen. Loading and the start
 * of a new era run the same fill, which appends what is missing and then sorts. Pressing a row
 * opens the trade for its good.
 */
#include "screens/transporter/licenses/LicenseList.h"

#include <iterator>
#include <vector>

#include "game/manager/StateManager.h"
#include "game/utils/GoodUtils.h"
#include "screens/Root.h"
#include "screens/transporter/licenses/LicenseContainer.h"
#include "screens/transporter/licenses/LicenseTrade.h"
#include "system/UI/XList.h"

namespace quellan {

void LicenseList::setUp() {
    VeskScreen::setUp();
    disableTransitions();
    load("LicenseList.xml");
    onClick("uiBtSort", [this] {
        LicenseContainer::SORTING.advance();
        sortRows();
    });
}

void LicenseList::onLoadComplete() {
    VeskScreen::onLoadComplete();
    mList = findList("uiList");
    registerXEventListener(StateManager::instance(), StateManager::NEW_ERA, &LicenseList::addNewGoods);
    addNewGoods();
}

void LicenseList::addNewGoods() {
    const std::vector<GoodType> goods = GoodUtils::goodsSoFar();
    // The number of rows serves as the first missing index: with 8 rows and 10 goods, indices 8
    // and 9 are added. Sorting the rows does not disturb this, but `goodsSoFar` must append new
    // goods at its end.
    for (int next = mList->length(); next < std::ssize(goods); ++next) {
        const GoodType good = goods[next];
        registerXEventListener(mList->addContainer(LicenseContainer::create(this, good)),
                               LicenseContainer::LICENSE_SELECTED,
                               [good] { Root::addScreen(make<LicenseTrade>(good)); });
    }
    sortRows();
}

void LicenseList::sortRows() {
    setText("uiTxtSortType", LicenseContainer::SORTING.label());
    mList->sort(LicenseContainer::SORTING.tag(), false);
}

} // namespace quellan
