#pragma once

#include <map>
#include <vector>

#include "standin/state/Stored.h"

namespace quellan::standin {

/// What a location holds of a good that it takes.
struct Stock {
    double amount = 0;
    /// The amount at the last location tick, which sets the price until the next, and its change then.
    double settled = 0;
    double delta = 0;

    QUELLAN_STORED(amount, settled, delta)
};

/// How a colony or a factory fares. Where it lies is in its `Site`.
struct Location {
    int id = 0;
    /// 0 for a building site.
    int level = 0;
    int xp = 0;
    int xpAdded = 0;
    double builtAt = 0;
    std::map<int, Stock> stocks;
    /// The goods on which a colony grows.
    std::vector<int> primary;
    /// Loads fetched since the last location tick, and in the period before it.
    int loads = 0;
    int lastLoads = 0;
    /// Money, by player.
    std::map<int, double> investments;
    int leadingGuild = 0;
    /// The amounts moved since the last score tick, by good and player.
    std::map<int, std::map<int, int>> transports;

    QUELLAN_STORED(id, level, xp, xpAdded, builtAt, stocks, primary, loads, lastLoads, investments, leadingGuild,
                   transports)
};

} // namespace quellan::standin
