/*
 * Converts routes between server records and stops. Writing leaves out the stops that are only
 * passed, so a list that is written and read back can be shorter.
 */
#include "game/data/RouteStop.h"

#include "support/Value.h"

namespace quellan {

std::vector<RouteStop> RouteStop::readList(const Value& records) {
    std::vector<RouteStop> stops;
    for (const Value& record : records.items()) {
        stops.push_back(
            {record["locationId"].toInt(), GoodType{record["load"].toInt()}, GoodType{record["unload"].toInt()}});
    }
    return stops;
}

Value RouteStop::writeWorkingStops(const std::vector<RouteStop>& stops) {
    Value records = Value::array();
    for (const RouteStop& stop : stops) {
        Value record = {{"locationId", stop.locationId}};
        if (stop.load != NO_GOOD) {
            record.set("load", stop.load);
        }
        if (stop.unload != NO_GOOD) {
            record.set("unload", stop.unload);
        }
        // A route that loads at one stop, passes a second and unloads at a third gives two
        // records.
        if (stop.handlesGoods()) {
            records.push(record);
        }
    }
    return records;
}

} // namespace quellan
