#include "game/habitat/HabitatView.h"

#include <algorithm>

#include "game/habitat/HabitatScene.h"
#include "game/profile/ProfileManager.h"
#include "support/Hook.h"
#include "support/Log.h"
#include "system/network/NetRequest.h"

namespace quellan {

HabitatBuilding* HabitatView::getBuilding(BuildingType type) const {
    const auto found =
        std::ranges::find_if(mBuildings, [type](const auto& building) { return building->id() == type; });
    return found == mBuildings.end() ? nullptr : found->get();
}

void HabitatView::updateData(const Callback<>& onApplied, const RequestCallback& onFailure) {
    const auto onRecords = [this, onApplied](NetRequest& request) {
        applyData(request.data());
        onApplied();
    };
    call("building/player", {{"id", mPlayerId}}, onRecords, onFailure);
}

void HabitatView::applyData(const Value& records) {
    for (const Value& record : records.values()) {
        const BuildingType type{record["confType"].toInt()};
        if (enumName(type).empty()) {
            logWarning("Unknown building type {}", enumValue(type));
        } else if (HabitatBuilding* building = getBuilding(type)) {
            building->applyData(record);
        } else {
            mBuildings.push_back(registerObject(make<HabitatBuilding>(record, this)));
        }
    }
    dispatchSimpleXEvent(UPDATE_EVENT);
}

void HabitatView::apply() {
    Hook<HabitatScene>::get().resetHotspots();
    for (const auto& building : mBuildings) {
        building->apply();
    }
}

int HabitatView::currentConstructions() const {
    return static_cast<int>(
        std::ranges::count_if(mBuildings, [](const auto& building) { return building->underConstruction(); }));
}

bool HabitatView::freeConstructionSlot() const {
    return currentConstructions() < (ProfileManager::instance().plusAccout() ? 2 : 1);
}

bool HabitatView::isReady(BuildingType type) const {
    const HabitatBuilding* building = getBuilding(type);
    return building && building->readyForCollect();
}

} // namespace quellan
