/*
 * Builds the list of good rows, one per era up to the player's, and passes the choice on. A row's
 * SELECT event arrives in onGoodSelected, which sends it out again under this screen's own event
 * type and then closes the screen.
 */
#include "screens/tools/GoodSelector.h"

#include <algorithm>

#include "game/manager/StateManager.h"
#include "screens/tools/GoodContainer.h"
#include "support/GameRules.h"
#include "system/UI/XList.h"

namespace quellan {

void GoodSelector::setUp() {
    VeskScreen::setUp();
    load("GoodSelector.xml");
}

void GoodSelector::onLoadComplete() {
    VeskScreen::onLoadComplete();
    XList* list = findList("uiList");
    list->clearList();
    // Clamped, so the list has at least the row of era 0 and none beyond LAST_ERA.
    const int currentEra = std::clamp(StateManager::instance().phase(), 0, LAST_ERA);
    for (int era = 0; era <= currentEra; ++era) {
        const Ref<GoodContainer> row = make<GoodContainer>(this, era);
        registerXEventListener(row, GoodContainer::SELECT, &GoodSelector::onGoodSelected);
        list->addContainer(row);
    }
}

void GoodSelector::onGoodSelected(XEvent& event) {
    dispatchSimpleXEvent(SELECT, event.data);
    close();
}

} // namespace quellan
