#include "game/schedule/ScheduleEntry.h"

namespace quellan {

std::vector<ScheduleEntry> ScheduleEntry::readList(const Value& records) {
    std::vector<ScheduleEntry> stops;
    for (const Value& record : records.items()) {
        stops.push_back(
            {record["locationId"].toInt(), GoodType{record["load"].toInt()}, GoodType{record["unload"].toInt()}});
    }
    return stops;
}

Value ScheduleEntry::writeWorkingStops(const std::vector<ScheduleEntry>& stops) {
    Value records = Value::array();
    for (const ScheduleEntry& stop : stops) {
        Value record = {{"locationId", stop.locationId}};
        if (stop.loads()) {
            record.set("load", stop.loadType);
        }
        if (stop.unloads()) {
            record.set("unload", stop.unloadType);
        }
        if (stop.handlesGoods()) {
            records.push(record);
        }
    }
    return records;
}

} // namespace quellan
