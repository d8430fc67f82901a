#include "game/research/ResearchManager.h"

#include "game/profile/ProfileManager.h"
#include "system/network/CopyKeeper.h"

namespace quellan {

void ResearchManager::initData(const Value& records) {
    mRecords.clear();
    for (const Value& record : records.values()) {
        mRecords[record["id"].toInt()] = record;
    }
    mOwnView = &getView(ProfileManager::instance().id());
    CopyKeeper::instance().keep(Copies::RESEARCH, {mOwnView, &ResearchView::updateData});
}

Value ResearchManager::getTechData(int techId) const {
    const auto found = mRecords.find(techId);
    return found == mRecords.end() ? Value() : found->second;
}

ResearchView& ResearchManager::getView(int playerId) {
    if (!hasView(playerId)) {
        mViews[playerId] = registerObject(make<ResearchView>(playerId));
    }
    return *mViews[playerId];
}

} // namespace quellan
