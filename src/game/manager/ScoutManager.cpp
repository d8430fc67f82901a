#include "game/manager/ScoutManager.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <functional>

#include "game/data/Haul.h"
#include "game/world/data/Track.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Factory.h"
#include "game/world/entities/Transporter.h"
#include "support/TimeUnits.h"

namespace quellan {
namespace {

// A producer is worth a search only while its squared distance stays below a multiple of the least one met so far.
constexpr double FIRST_LEAST_SQUARED_DISTANCE = 4000;
constexpr double SQUARED_DISTANCE_SLACK = 3;

/// A transporter's figures for one good.
struct Carrier {
    GoodType good;
    double speed;
    double capacity;
    double efficiency;
    double legFactor;
};

std::optional<ScoutRoute> evaluate(const Carrier& carrier, Location& producer, Location& receiver) {
    ScoutRoute route{.goodType = carrier.good,
                     .dist = Haul::distance(receiver, producer),
                     .price = receiver.getPrice(carrier.good),
                     .producer = producer.id(),
                     .receiver = receiver.id()};
    route.time = (route.dist + route.dist * carrier.legFactor) / carrier.speed +
                 Haul::waitTimeAt(producer) * (1 - carrier.efficiency);
    route.amount = SECONDS_PER_HOUR / route.time * carrier.capacity;
    route.revenue = route.amount * route.price;
    return std::isfinite(route.revenue) ? std::optional(route) : std::nullopt;
}

void addRoutesTo(Location& receiver, const std::vector<Weak<Location>>& producers, const Carrier& carrier,
                 std::vector<ScoutRoute>& routes) {
    double least = FIRST_LEAST_SQUARED_DISTANCE;
    for (Location* producer : producers) {
        const double squared = sqrDistance(receiver.pos(), producer->pos());
        least = std::min(least, squared);
        if (squared < SQUARED_DISTANCE_SLACK * least) {
            if (const std::optional<ScoutRoute> route = evaluate(carrier, *producer, receiver)) {
                routes.push_back(*route);
            }
        }
    }
}

template <class Entry, class Key>
void keepLeast(std::vector<Entry>& entries, Key key) {
    std::ranges::stable_sort(entries, std::less(), key);
    entries.resize(std::min(entries.size(), ScoutManager::MAX_ENTRIES));
}

double distanceForSorting(const NearbyLocation& entry) {
    return std::isnan(entry.distance) ? INFINITE : entry.distance;
}

void describe(NearbyLocation& entry, Location& origin, GoodType good, bool out) {
    Location& location = *entry.location;
    entry.locationId = location.id();
    entry.connected = location.isAccessible();
    entry.level = location.level();
    if (!out) {
        entry.price = location.getPrice(good);
    } else if (const auto* factory = as<Factory>(&location)) {
        entry.wait = factory->waitTime();
    }
    const bool isWithinReach = entry.connected && origin.isAccessible();
    const int tracks = isWithinReach ? TrackManager::OWN_TRACKS : TrackManager::ALL_TRACKS;
    entry.distance = TrackManager::instance().getDistance(origin, location, tracks);
}

} // namespace

std::vector<ScoutRoute> ScoutManager::getBestRoutes(const Transporter& transporter) {
    return getBestRoutes(transporter, GoodUtils::goodsSoFar());
}

std::vector<ScoutRoute> ScoutManager::getBestRoutes(const Transporter& transporter,
                                                    const std::vector<GoodType>& goodTypes) {
    harvest();
    std::vector<ScoutRoute> routes;
    if (!(transporter.speed() > 0)) {
        return routes;
    }
    for (const GoodType good : goodTypes) {
        const Carrier carrier{good, transporter.speed(), static_cast<double>(transporter.capacity()),
                              transporter.efficiency(), Haul::legFactor(transporter, good)};
        for (Location* receiver : mReceivers[good]) {
            addRoutesTo(*receiver, mProducers[good], carrier, routes);
        }
    }
    keepLeast(routes, [](const ScoutRoute& route) { return -route.revenue; });
    return routes;
}

void ScoutManager::harvest() {
    mProducers.clear();
    mReceivers.clear();
    for (const int id : TrackManager::instance().availableLocations()) {
        Location* location = Location::find(id);
        if (!location || location->level() <= 0) {
            continue;
        }
        for (const GoodType good : location->input()) {
            mReceivers[good].push_back(location);
        }
        for (const GoodType good : location->output()) {
            mProducers[good].push_back(location);
        }
    }
}

std::vector<NearbyLocation> ScoutManager::getNextLocations(int locationId, GoodType good, bool out) {
    std::vector<NearbyLocation> entries;
    Location* origin = Location::find(locationId);
    if (!origin) {
        return entries;
    }
    for (const auto& [id, location] : EntityManager::instance().locations()) {
        if (id != locationId && location->phaseOk() &&
            (out ? location->isOutputGood(good) : location->isInputGood(good))) {
            entries.push_back({.location = location, .distance = distance(origin->pos(), location->pos())});
        }
    }
    keepLeast(entries, distanceForSorting);
    for (NearbyLocation& entry : entries) {
        describe(entry, *origin, good, out);
    }
    keepLeast(entries, distanceForSorting);
    return entries;
}

double ScoutManager::getConnectionLength(const AStar::Path& path) {
    double length = 0;
    for (std::size_t i = 1; i < path.size(); ++i) {
        if (const Track* track = TrackManager::instance().getTrack(path[i - 1]->id(), path[i]->id())) {
            length += track->costs();
        }
    }
    return length;
}

} // namespace quellan
