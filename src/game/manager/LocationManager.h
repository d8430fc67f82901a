#pragma once

#include <cstdint>
#include <vector>

#include "enums/GoodType.h"
#include "system/basic/Singleton.h"
#include "system/clock/TickObject.h"

namespace quellan {

class Factory;
class Location;

/// Keeps the locations fresh, which no event of the server does: it polls those that are shown, and fetches once those
/// that have just become interesting.
class LocationManager : public TickObject, public Singleton<LocationManager> {
public:
    /// After every answer that has been applied.
    static constexpr EventType LOCATION_UPDATE = "LocationManager::locationUpdate";
    /// Milliseconds from an answer to the next poll.
    static constexpr int LOCATION_UPDATE_INTERVALL = 30000;

    void init() { start(); }

    /// Polls the location from now on, beginning almost at once.
    void addRequest(const Location& location);
    void removeRequest(const Location& location);
    /// Fetches the location almost at once, together with others that are asked for now.
    void addOneTimeRequest(const Location& location);
    /// Polls now.
    void fetchData();

    /// The first factory within the player's reach that makes the good, or null.
    static Factory* isGoodConnected(GoodType good);
    /// The first location within the player's reach that takes the good, or null.
    static Location* isConsumerConnected(GoodType good);

    void tick() override;

private:
    void pollIn(int milliseconds);
    void applyAnswer(NetRequest& request);

    std::int64_t mNextTick = 0;
    std::vector<int> mPolledIds;
    std::vector<int> mOneTimeIds;
};

} // namespace quellan
