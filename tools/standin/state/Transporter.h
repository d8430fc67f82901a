#pragma once

#include <map>
#include <string>
#include <vector>

#include "standin/state/Earnings.h"

namespace quellan::standin {

/// A stop of a route. 0 stands for no good.
struct Stop {
    int locationId = 0;
    int load = 0;
    int unload = 0;

    QUELLAN_STORED(locationId, load, unload)
};

struct Transporter {
    int id = 0;
    int playerId = 0;
    int type = 0;
    std::string name;
    /// From 1, as good as new, downward.
    double condition = 1;
    bool boost = false;
    int plugin = 0;

    std::vector<Stop> stops;
    int nextStop = 0;
    /// The licences that it holds, by good.
    std::map<int, int> containers;
    int cargoGood = 0;
    int cargoAmount = 0;

    /// The current leg, along one track; both ends are the same while it parks.
    int from = 0;
    int to = 0;
    double departure = 0;
    double arrival = 0;
    /// The locations after `to`, up to the next stop.
    std::vector<int> way;

    Earnings earnings;
    double routeStart = 0;
    double routeRevenue = 0;

    bool isParked() const { return from == to; }

    QUELLAN_STORED(id, playerId, type, name, condition, boost, plugin, stops, nextStop, containers, cargoGood,
                   cargoAmount, from, to, departure, arrival, way, earnings, routeStart, routeRevenue)
};

} // namespace quellan::standin
