/*
 * Loads all colonies as one page, so its buttons move the list instead of requesting another page.
 * Picks on the map or in a row meet in centerOnColony, which updates the mini map's label and the
 * marks.
 */
#include "screens/stats/RankingTabColony.h"

#include "game/profile/ProfileManager.h"
#include "screens/stats/ColonyContainer.h"
#include "system/UI/XList.h"

namespace quellan {

namespace {

constexpr int NUM_COLONIES = 36;

} // namespace

void RankingTabColony::init() {
    // The first request follows init and so runs from 0 to 35.
    mPageSize = NUM_COLONIES;
    onClick("uiBtFirst", [this] { mList->scrollUp(); });
    onClick("uiBtMyPos", [this] { centerOnColony(ProfileManager::instance().homeColonyId()); });
    onClick("uiBtDown", [this] { mList->scrollDown(); });
}

Ref<XContainer> RankingTabColony::makeRow(const Value& entry) {
    const Ref<ColonyContainer> row = ColonyContainer::create(&context(), entry);
    registerXEventListener(row, ColonyContainer::SELECTION, &RankingTabColony::onRowSelected);
    return row;
}

void RankingTabColony::centerOnColony(int colonyId, bool centerList) {
    selectColony(colonyId);
    for (ColonyContainer* row : mList->rows<ColonyContainer>()) {
        row->setMark(row->id() == colonyId);
        // A tapped row is marked but not centered, so the list does not move under the finger.
        if (centerList && row->id() == colonyId) {
            mList->centerOn(row);
        }
    }
}

} // namespace quellan
