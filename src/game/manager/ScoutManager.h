#pragma once

#include <cstddef>
#include <map>
#include <optional>
#include <vector>

#include "enums/GoodType.h"
#include "system/astar/AStar.h"
#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

class Location;
class Transporter;

/// A round trip that loads a good at one location and unloads it at another.
struct ScoutRoute {
    GoodType goodType{};
    /// The tracks' costs, one way.
    double dist = 0;
    int price = 0;
    /// Seconds for a round.
    double time = 0;
    /// Goods and money per hour.
    double amount = 0;
    double revenue = 0;
    /// Location ids.
    int producer = 0;
    int receiver = 0;
};

struct NearbyLocation {
    Weak<Location> location;
    int locationId = 0;
    /// The player's transporters can get there.
    bool connected = false;
    int level = 0;
    /// Along the tracks; NaN without a way.
    double distance = 0;
    /// A producer's waiting time in seconds, negative until it is known.
    std::optional<double> wait;
    /// A receiver's price for the good.
    std::optional<int> price;
};

/// Finds the routes that pay best, and the nearest places that make or take a good, in the world as the client has it.
class ScoutManager : public XEventDispatcher, public Singleton<ScoutManager> {
public:
    static constexpr std::size_t MAX_ENTRIES = 10;

    /// Best first, over the goods of the eras so far. None for a transporter that cannot move.
    std::vector<ScoutRoute> getBestRoutes(const Transporter& transporter);
    std::vector<ScoutRoute> getBestRoutes(const Transporter& transporter, const std::vector<GoodType>& goodTypes);

    /// The locations nearest to one that make the good (`out`) or take it; nearest first, those without a way last.
    static std::vector<NearbyLocation> getNextLocations(int locationId, GoodType good, bool out = true);

    /// Lists anew who makes and who takes each good within the player's reach.
    void harvest();

    static double getConnectionLength(const AStar::Path& path);

private:
    using LocationsByGood = std::map<GoodType, std::vector<Weak<Location>>>;

    LocationsByGood mProducers;
    LocationsByGood mReceivers;
};

} // namespace quellan
