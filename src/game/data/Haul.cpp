/*
 * Derives the figures of a haul from the current settings, factory and tracks at each call.
 */
#include "game/data/Haul.h"

#include "game/world/data/TrackManager.h"
#include "game/world/entities/Factory.h"
#include "game/world/entities/Transporter.h"
#include "system/config/ConfigManager.h"

namespace quellan::Haul {

double legFactor(const Transporter& transporter, GoodType good) {
    // A restricted speed factor of 0.5 makes the leg take 2 times as long. A missing setting
    // counts as 1, and zero or less also yields 1, which avoids the division.
    const double restricted = ConfigManager::settings()["transporter"]["restrictedSpeedFactor"].toNumber(1);
    return transporter.isGoodGood(good) || restricted <= 0 ? 1 : 1 / restricted;
}

double waitTimeAt(const Location& location) {
    const auto* factory = dynamic_cast<const Factory*>(&location);
    return factory && factory->waitTime() > 0 ? factory->waitTime() : 0;
}

double distance(Location& from, Location& to) {
    return TrackManager::instance().getDistance(from, to, TrackManager::OWN_TRACKS);
}

} // namespace quellan::Haul
