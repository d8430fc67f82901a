#include "game/habitat/HabitatBuilding.h"

#include <algorithm>
#include <iterator>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "game/Notices.h"
#include "game/habitat/HabitatManager.h"
#include "game/habitat/HabitatScene.h"
#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "support/Bounds.h"
#include "support/GameRules.h"
#include "support/Hook.h"
#include "system/config/ConfigManager.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

HabitatBuilding::Production readProduction(const Value& record) {
    return {record["id"].toInt(), record["time"].toInt(), record["reward"].toNumber(0)};
}

} // namespace

HabitatBuilding::HabitatBuilding(Value record, HabitatView* view)
    : mFirstRecord(std::move(record)), mView(view), mPlayerId(view ? view->id() : 0) {}

void HabitatBuilding::setUp() {
    if (mFirstRecord.isSet()) {
        applyData(std::exchange(mFirstRecord, {}));
    }
}

void HabitatBuilding::applyData(const Value& record) {
    mType = BuildingType{record["confType"].toInt()};
    mPrice = record["price"].toInt();
    mBuildTime = record["time"].toInt();
    mReward = record["reward"].toInt();
    moveToHotspot(record["hotspot"].toInt());
    mUpTime = record["upTime"].toInt();
    if (record["productions"].isSet()) {
        applyProduction(record["productions"], record["prodTime"].toInt());
    }
    mStamp = Utils::timer();
    applyLevel(readLevel(record["level"]));

    apply();
    dispatchSimpleXEvent(UPDATE_EVENT);
    HabitatManager::instance().dispatchSimpleXEvent(HabitatManager::UPDATE_EVENT);
}

void HabitatBuilding::moveToHotspot(int hotspotId) {
    // A site that was only chosen, for a construction that the server refused, may hold another building by now.
    const bool stoodThere = mLevel > 0 || mUpTime > 0;
    if (hotspotId != mHotspotId && stoodThere && activeView()) {
        Hook<HabitatScene>::get().placeBuilding(mHotspotId, nullptr);
    }
    mHotspotId = hotspotId;
}

void HabitatBuilding::applyProduction(const Value& productions, int prodTime) {
    const Value& current = productions["current"];
    mProduction = current.isSet() ? std::optional(readProduction(current)) : std::nullopt;

    if (std::exchange(mProdTime, prodTime) > 0 && prodTime <= 0) {
        dispatchSimpleXEvent(START_PRODUCTION_EVENT);
        Notices::toast(Loca::translate("SID_SI_BUILDING_PRODUCTION_FINISHED", {name(), mLevel}));
    }

    mProductionList.reset();
    if (productions["list"].isSet()) {
        std::ranges::transform(productions["list"].values(), std::back_inserter(mProductionList.emplace()),
                               readProduction);
    }
}

void HabitatBuilding::applyLevel(int level) {
    if (const int before = std::exchange(mLevel, level); before != NO_LEVEL && before != level) {
        dispatchSimpleXEvent(FINISH_CONSTRUCTION_EVENT);
        Notices::toast(Loca::translate("SID_SI_BUILDING_FINISHED", {name(), level}));
    }
}

void HabitatBuilding::apply() {
    if (activeView()) {
        Hook<HabitatScene>::get().placeBuilding(mHotspotId, mLevel > 0 || underConstruction() ? this : nullptr);
    }
}

std::string HabitatBuilding::name() const {
    return HabitatManager::getName(mType);
}

std::string HabitatBuilding::desc() const {
    return std::string("SID_HABITAT_DESC_").append(typeName());
}

const Value& HabitatBuilding::constData() const {
    return HabitatManager::getBuildingData(mType);
}

bool HabitatBuilding::isPlayer() const {
    return mPlayerId == ProfileManager::instance().id();
}

bool HabitatBuilding::activeView() const {
    return mView && mPlayerId == HabitatManager::instance().currentUserId();
}

int HabitatBuilding::getLevelCap(int era) const {
    return constData()["eraCaps"][era == -1 ? StateManager::instance().phase() : era].toInt();
}

bool HabitatBuilding::isMaxed() const {
    return mLevel >= getLevelCap(LAST_ERA);
}

std::vector<BuildingBonus> HabitatBuilding::getBoni(int level) const {
    return buildingBoni(constData(), level == -1 ? mLevel : level);
}

bool HabitatBuilding::canFinishInstantly() const {
    return remainingContructionTime() <= ConfigManager::settings()["misc"]["tritiumBuildingFinishThreshold"].toNumber();
}

int HabitatBuilding::mtxInstantFinishCosts() const {
    return toInt(Utils::polynom(mLevel, ConfigManager::settings()["misc"]["tritiumBuildingQuicken"]));
}

std::span<const HabitatBuilding::Production> HabitatBuilding::productionList() const {
    return mProductionList ? *mProductionList : std::span<const Production>();
}

int HabitatBuilding::remaining(int secondsAtAnswer) const {
    return toInt(std::max(0.0, secondsAtAnswer - Utils::secondsSince(mStamp)));
}

} // namespace quellan
