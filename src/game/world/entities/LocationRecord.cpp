#include "game/world/entities/LocationRecord.h"

#include "game/world/entities/Factory.h"
#include "support/Log.h"

namespace quellan {

bool checkLocationRecord(const Value& data) {
    for (const char* key : {"locationType", "typeId"}) {
        const LocationType type{data[key].toInt()};
        if (enumName(type).empty() && !Factory::getConfigData(type)) {
            logWarning("Skipping a record of location {}: it names an unknown type", data["id"].toInt());
            return false;
        }
    }
    return true;
}

} // namespace quellan
