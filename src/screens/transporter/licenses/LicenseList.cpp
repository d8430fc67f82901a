#include "screens/transporter/licenses/LicenseList.h"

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
    for (const GoodType good : GoodUtils::goodsSoFar()) {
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
