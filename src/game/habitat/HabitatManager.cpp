#include "game/habitat/HabitatManager.h"

#include <string>
#include <utility>

#include "game/Notices.h"
#include "game/profile/ProfileManager.h"
#include "system/locale/Loca.h"
#include "system/network/CopyKeeper.h"
#include "system/utils/Utils.h"

namespace quellan {

void HabitatManager::setUp() {
    CopyKeeper::instance().keep(Copies::HABITAT, {this, [this] { ownView().updateData(); }});
}

void HabitatManager::initData(const Value& records) {
    for (const Value& record : records.values()) {
        instance().mConfig.set(record["id"].toText(), record);
    }
}

std::string HabitatManager::getName(BuildingType type) {
    return Loca::translate(std::string("SID_HABITAT_").append(enumName(type)));
}

double HabitatManager::getPrice(BuildingType type) {
    return Utils::polynom(0, getBuildingData(type)["costMoney"]);
}

HabitatView& HabitatManager::getView(int playerId) {
    Ref<HabitatView>& view = mViews[playerId];
    if (!view) {
        view = registerObject(make<HabitatView>(playerId));
    }
    return *view;
}

HabitatView& HabitatManager::ownView() {
    return getView(ProfileManager::instance().id());
}

bool HabitatManager::showsOwnView() const {
    return mCurrentUserId == ProfileManager::instance().id();
}

void HabitatManager::loadView(int playerId) {
    if (!std::exchange(mLoading, true)) {
        getView(playerId).updateData({this, [this, playerId] { showView(playerId); }},
                                     {this, &HabitatManager::onLoadFailed});
    }
}

void HabitatManager::showView(int playerId) {
    mCurrentUserId = playerId;
    mLoading = false;
    currentView().apply();
    dispatchSimpleXEvent(NEW_VIEW_EVENT, &currentView());
}

void HabitatManager::onLoadFailed(NetRequest& request) {
    mLoading = false;
    Notices::requestFailed(request);
    dispatchSimpleXEvent(LOAD_FAILED_EVENT);
}

} // namespace quellan
