#pragma once

#include <optional>
#include <string>

#include "game/world/entities/Location.h"

namespace quellan {

class Colony;

/// What the configuration says of one type of factory. The goods are in the order of display.
struct FactoryConfig {
    Location::Goods input;
    Location::Goods output;
    /// From which on the type is available.
    int era = 0;
};

/// How the wait at a factory comes about, in seconds: each is the wait after one more factor has been applied.
struct WaitBreakdown {
    double base = 0;
    double workload = 0;
    double invest = 0;
    double investGuild = 0;
    double fillLevel = 0;
    double majority = 0;
    double result = 0;
};

/// A location that turns input goods into output goods. It is a building site until the players have invested
/// enough. One whose type is not configured has no goods and belongs to the first era.
class Factory : public Location {
public:
    /// What the wait, the least investment and the build count read before the server has given them.
    static constexpr int UNKNOWN = -1;

    static Factory* find(int id);
    /// Takes the list "factories" of the configuration. A later record replaces an earlier one of its type.
    static void initData(const Value& records);
    static const FactoryConfig* getConfigData(LocationType type);

    const FactoryConfig& constData() const;
    const Goods& input() const override { return constData().input; }
    const Goods& output() const override { return constData().output; }
    bool phaseOk() const override;

    /// The type's name and a letter that tells it from its like in the colony: "Salt mine B".
    std::string name() const override;
    std::string typeName() const override;

    void applyData(const Value& data) override;
    /// The loading wait in seconds.
    double waitTime() const { return mWaitTime; }
    const std::optional<WaitBreakdown>& waitData() const { return mWaitData; }
    double minimumBuildInvest() const { return mMinimumBuildInvest; }
    /// How many players have to invest for it to be built.
    int buildCount() const { return mBuildCount; }
    /// Seconds until investing opens after the build.
    int remainingBuildTime() const;
    bool isFinished() const { return remainingBuildTime() < 0; }

    Value createObject() const override;
    /// Takes the id of the nearest colony, when a map is written.
    void recalcColonyId();

    void onRegistered() override;
    void init() override;
    XDisplayObject* openSelector(const Value& params = {}) override;

protected:
    void setUp() override;
    void loadMesh() override;
    Ref<XDisplayObject> createMiniInfo() override;
    void updateZoomGoods() override;

private:
    void castShadow();

    double mWaitTime = UNKNOWN;
    std::optional<WaitBreakdown> mWaitData;
    double mMinimumBuildInvest = UNKNOWN;
    int mBuildCount = UNKNOWN;
    Weak<Colony> mColony;
};

} // namespace quellan
