#pragma once

#include <vector>

#include "game/habitat/HabitatBuilding.h"

namespace quellan {

/// One player's buildings, at most one of each type. Records only ever add buildings or update them.
class HabitatView : public XEventDispatcher {
public:
    static constexpr EventType UPDATE_EVENT = "HabitatView::update";

    explicit HabitatView(int playerId) : mPlayerId(playerId) {}

    int id() const { return mPlayerId; }
    /// In the order in which they first arrived; types that have not been built are there at level 0.
    const std::vector<Ref<HabitatBuilding>>& getBuildings() const { return mBuildings; }
    /// Null until a record of the type has arrived.
    HabitatBuilding* getBuilding(BuildingType type) const;

    /// Fetches the records. A failure changes nothing.
    void updateData(const Callback<>& onApplied = {}, const RequestCallback& onFailure = {});
    void applyData(const Value& records);
    /// Puts these buildings on the scene in place of all others.
    void apply();

    int currentConstructions() const;
    /// One construction can run at a time, or two when the logged-in player has a plus account.
    bool freeConstructionSlot() const;
    bool collectableMoney() const { return isReady(BuildingType::POWERHOUSE); }
    bool collectableTP() const { return isReady(BuildingType::REFINERY); }

private:
    bool isReady(BuildingType type) const;

    int mPlayerId;
    std::vector<Ref<HabitatBuilding>> mBuildings;
};

} // namespace quellan
