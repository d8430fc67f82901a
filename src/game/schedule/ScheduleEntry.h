#pragma once

#include "game/utils/GoodUtils.h"
#include "support/Value.h"

namespace quellan {

/// One stop of a route that is being edited. With neither good, the transporter goes there and parks.
struct ScheduleEntry {
    int locationId = 0;
    GoodType loadType = NO_GOOD;
    GoodType unloadType = NO_GOOD;

    bool loads() const { return loadType != NO_GOOD; }
    bool unloads() const { return unloadType != NO_GOOD; }
    bool operator==(const ScheduleEntry&) const = default;

    /// The stop as the server takes it.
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
