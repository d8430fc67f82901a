#pragma once

#include <map>

#include "standin/state/Stored.h"
#include "support/Numbers.h"
#include "support/Value.h"

namespace quellan::standin {

inline constexpr double MINUTE = 60;
inline constexpr double HOUR = 60 * MINUTE;
inline constexpr double DAY = 24 * HOUR;

/// The revenue of the last two days, hour by hour.
struct Earnings {
    static constexpr int HOURS_KEPT = 48;

    std::map<int, double> byHour;

    void add(double time, double revenue) {
        const int hour = floorToInt(time / HOUR);
        byHour[hour] += revenue;
        byHour.erase(byHour.begin(), byHour.lower_bound(hour - HOURS_KEPT));
    }

    /// The running hour first, then those before it.
    Value lastHours(double now, int count) const {
        Value list = Value::array();
        for (int back = 0; back < count; ++back) {
            const auto found = byHour.find(floorToInt(now / HOUR) - back);
            list.push(found == byHour.end() ? 0 : found->second);
        }
        return list;
    }

    QUELLAN_STORED(byHour)
};

} // namespace quellan::standin
