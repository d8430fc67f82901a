#include "game/schedule/ScheduleEstimation.h"

#include <algorithm>
#include <cstddef>

#include "game/data/Haul.h"
#include "game/world/entities/Location.h"
#include "game/world/entities/Transporter.h"
#include "support/TimeUnits.h"
#include "system/config/ConfigManager.h"

namespace quellan {
namespace {

constexpr int MAX_DATA_AGE_MS = 5000;

/// A location that names no price is taken to pay the least that the good can fetch.
double expectedPrice(const Location& location, GoodType good) {
    if (const int price = location.getPrice(good); price != 0) {
        return price;
    }
    return (1 - ConfigManager::settings()["misc"]["maximumPriceDrop"].toNumber(0)) * GoodUtils::getGoodPrice(good);
}

} // namespace

void ScheduleEstimation::setUp() {
    registerXEventListener(mTransporter, WorldEntity::DATA_UPDATE, &ScheduleEstimation::recompute);
}

void ScheduleEstimation::refresh() {
    for (const ScheduleEntry& stop : *mSchedule) {
        if (Location* location = Location::find(stop.locationId)) {
            registerXEventListener(location, WorldEntity::DATA_UPDATE, &ScheduleEstimation::recompute);
            if (location->dataAge() > MAX_DATA_AGE_MS) {
                location->updateData();
            }
        }
    }
    recompute();
}

void ScheduleEstimation::recompute() {
    mRound = {};
    if (!mTransporter || !(mTransporter->speed() > 0)) {
        return;
    }
    const std::vector<ScheduleEntry>& stops = *mSchedule;
    for (std::size_t i = 0; i < stops.size(); ++i) {
        if (Location* location = Location::find(stops[i].locationId)) {
            addStop(stops[i], *location, Location::find(stops[(i + 1) % stops.size()].locationId));
        }
    }
    if (mRound.endsUnloaded && stops.size() > 1) {
        const double seconds = std::max(1.0, overall());
        const double roundsPerHour = SECONDS_PER_HOUR / seconds;
        dispatchSimpleXEvent(UPDATE_EVENT, Value{{"time", seconds},
                                                 {"wait", mRound.wait},
                                                 {"revenue", mRound.revenue * roundsPerHour},
                                                 {"amount", mRound.amount * roundsPerHour}});
    }
}

void ScheduleEstimation::addStop(const ScheduleEntry& stop, Location& location, Location* next) {
    const Transporter& transporter = *mTransporter;
    double legFactor = 1;
    if (stop.loads()) {
        mRound.wait += Haul::waitTimeAt(location) * std::max(0.0, 1 - transporter.efficiency());
        mRound.endsUnloaded = false;
        legFactor = Haul::legFactor(transporter, stop.loadType);
    }
    if (stop.unloads()) {
        mRound.amount += transporter.capacity();
        mRound.revenue += expectedPrice(location, stop.unloadType) * transporter.capacity();
        mRound.endsUnloaded = true;
    }
    if (const double distance = next ? Haul::distance(location, *next) : 0; distance > 0) {
        mRound.time += distance * legFactor / transporter.speed();
    }
}

} // namespace quellan
