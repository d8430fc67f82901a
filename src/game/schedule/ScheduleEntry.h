#pragma once

#include <vector>

#include "game/utils/GoodUtils.h"
#include "support/Value.h"

namespace quellan {

/// One stop of a route. With neither good, the transporter only passes through or, at the end, parks.
struct ScheduleEntry {
    int locationId = 0;
    GoodType loadType = NO_GOOD;
    GoodType unloadType = NO_GOOD;

    bool loads() const { return loadType != NO_GOOD; }
    bool unloads() const { return unloadType != NO_GOOD; }
    bool handlesGoods() const { return loads() || unloads(); }
    bool operator==(const ScheduleEntry&) const = default;

    /// The route that a transporter drives.
    static std::vector<ScheduleEntry> readList(const Value& records);
    /// Its stops at which goods are handled, in the form in which the server gave them: ready to be sent again.
    static Value writeWorkingStops(const std::vector<ScheduleEntry>& stops);

    /// A stop that has been edited, as the server takes it.
    Value toValue() const {
        return {{"locationId", locationId},
                {"load", loads() ? Value(loadType) : nullptr},
                {"unload", unloads() ? Value(unloadType) : nullptr},
                {"loadType", loadType},
                {"unloadType", unloadType},
                {"valid", true}};
    }
};

} // namespace quellan
