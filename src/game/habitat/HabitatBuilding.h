#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "enums/BuildingType.h"
#include "game/habitat/BuildingBonus.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

class HabitatView;

/// One building of one player's habitat: the server's record of it, and the actions on it. Its view owns it.
///
/// It holds no timers and decides nothing: remaining times are worked out when read, and a countdown that reaches
/// zero changes nothing until the server says so.
class HabitatBuilding : public XEventDispatcher {
public:
    static constexpr EventType UPDATE_EVENT = "updateEvent";
    static constexpr EventType START_CONSTRUCTION_EVENT = "startConstructionEvent";
    /// The level has changed, up or down.
    static constexpr EventType FINISH_CONSTRUCTION_EVENT = "finishConstructionEvent";
    /// Despite its name: a production has finished.
    static constexpr EventType START_PRODUCTION_EVENT = "startProductionEvent";

    /// An interval that a producing building offers.
    struct Production {
        int id = 0;
        int time = 0;
        double reward = 0;
    };

    HabitatBuilding(Value record, HabitatView* view);

    void applyData(const Value& record);
    /// Takes its site on the scene, if its habitat is the one shown.
    void apply();

    BuildingType id() const { return mType; }
    /// Translated.
    std::string name() const;
    std::string_view typeName() const { return enumName(mType); }
    /// A text key.
    std::string desc() const;
    const Value& constData() const;
    bool destroyable() const { return constData()["destroyable"].truthy(); }

    HabitatView* view() const { return mView; }
    int playerId() const { return mPlayerId; }
    bool isPlayer() const;
    bool activeView() const;

    int hotspotId() const { return mHotspotId; }
    /// Chooses the site for the first construction.
    void setHotspotId(int hotspotId) { mHotspotId = hotspotId; }

    /// 0 until it has been built.
    int level() const { return mLevel; }
    /// The highest level allowed in an era; -1 is the current one.
    int getLevelCap(int era = -1) const;
    int maxLevel() const { return getLevelCap(); }
    /// At the cap of the current era.
    bool maxed() const { return mLevel >= maxLevel(); }
    /// At the cap of the last era.
    bool isMaxed() const;
    /// -1 is the current level.
    std::vector<BuildingBonus> getBoni(int level = -1) const;

    // The next construction step, or the running one. Times are in seconds.
    int price() const { return mPrice; }
    int reward() const { return mReward; }
    int buildTime() const { return mBuildTime; }
    int remainingContructionTime() const { return remaining(mUpTime); }
    bool underConstruction() const { return remainingContructionTime() > 0; }
    /// Premium currency ends the construction at once, rather than shortening it.
    bool canFinishInstantly() const;
    int mtxInstantFinishCosts() const;

    bool producer() const { return mProduction.has_value(); }
    bool inProduction() const { return mProdTime != 0; }
    bool readyForCollect() const { return mProdTime <= 0 && mProductionList.has_value(); }
    int remainingProductionTime() const { return remaining(mProdTime); }
    double productionReward() const { return mProduction ? mProduction->reward : 0; }
    int productionIntervall() const { return mProduction ? mProduction->time : 0; }
    std::span<const Production> productionList() const;

    // Each action asks the server. The handler stays disabled until the answer has come.
    void upgrade(IRequestHandler* handler = nullptr);
    void cancel(IRequestHandler* handler = nullptr);
    void collect(IRequestHandler* handler = nullptr);
    /// The callback runs after success and after failure.
    void changeIntervall(int intervalId, const RequestCallback& onAnswer = {});
    // These ask the player first.
    void finishInstant(IRequestHandler* handler = nullptr);
    void collectInstant(IRequestHandler* handler = nullptr);
    void destroy(IRequestHandler* handler = nullptr);

protected:
    void setUp() override;
    RequestCallback defaultFailureCallback() override;

private:
    static constexpr int NO_LEVEL = -1;

    int remaining(int secondsAtAnswer) const;
    void moveToHotspot(int hotspotId);
    void applyProduction(const Value& productions, int prodTime);
    void applyLevel(int level);

    Value params() const { return {{"buildingType", mType}}; }
    void sendCollect(std::string_view path, IRequestHandler* handler);
    void onRecord(NetRequest& request);
    void onUpgradeStarted(NetRequest& request);
    void onUpgradeFailed(NetRequest& request);
    void announceConstruction();
    void onCancelled(NetRequest& request);
    void onCollected(NetRequest& request);
    void onIntervalChanged(NetRequest& request);

    Value mFirstRecord;
    Weak<HabitatView> mView;
    int mPlayerId;

    BuildingType mType{};
    int mLevel = NO_LEVEL;
    int mPrice = 0;
    int mBuildTime = 0;
    int mReward = 0;
    int mHotspotId = 0;
    std::optional<Production> mProduction;
    std::optional<std::vector<Production>> mProductionList;

    /// The timer when the last record came, and the seconds that were left then.
    std::int64_t mStamp = 0;
    int mUpTime = 0;
    int mProdTime = 0;
};

} // namespace quellan
