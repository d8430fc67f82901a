#pragma once

#include <vector>

#include "game/utils/GoodUtils.h"

namespace quellan {

/// One stop of the route that a transporter drives. Where it only passes through, it neither loads nor unloads.
struct RouteStop {
    int locationId = 0;
    GoodType load = NO_GOOD;
    GoodType unload = NO_GOOD;

    bool handlesGoods() const { return load != NO_GOOD || unload != NO_GOOD; }
    bool operator==(const RouteStop&) const = default;

    static std::vector<RouteStop> readList(const Value& records);
    /// The stops at which goods are handled, in the form in which the server gave them: ready to be sent again.
    static Value writeWorkingStops(const std::vector<RouteStop>& stops);
};

} // namespace quellan
