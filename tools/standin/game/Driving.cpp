/*
 * Moves the transporters along their routes. start() checks a new route and puts it in place, and
 * advance() takes each moving transporter through the legs that have ended by now. At an arrival
 * wear() settles the leg behind, then beginLeg() serves the stops, if the way is used up, and sets
 * out on the next leg. The time handed down is that of the arrival, not of the call, so a late
 * call costs no travel time.
 */
#include "standin/game/Driving.h"

#include <algorithm>
#include <cstddef>
#include <utility>
#include <vector>

#include "standin/game/Economy.h"
#include "standin/game/Fleet.h"
#include "standin/game/Licences.h"
#include "standin/game/Traits.h"
#include "standin/game/WaitTime.h"
#include "standin/game/Wallet.h"

namespace quellan::standin::driving {
namespace {

constexpr std::size_t MAX_STOPS = 50;
constexpr double WORST_CONDITION = 0.2;
constexpr double MONEY_PER_POINT = 100;

// Ways are measured from `to`, since that is where the new route begins, even for a transporter
// still on the road.
void checkStop(Realm& realm, const Transporter& transporter, const Stop& stop) {
    const Player& owner = realm.player(transporter.playerId);
    const Location& location = realm.location(stop.locationId);
    // The place itself needs its own test: no way leads from it to itself, and an empty way means
    // no connection.
    require(location.id == transporter.to || !realm.map.findWay(transporter.to, location.id, owner.network).empty(),
            Error::NO_CONNECTION, "no own track leads to a stop");
    // A stop without trade may lie at a place that is not built.
    if (stop.load != 0 || stop.unload != 0) {
        require(location.level > 0, Error::LOCATION_INACTIVE, "a stop is not built");
    }
    if (stop.load != 0) {
        require(std::ranges::count(economy::outputs(realm, location), stop.load) > 0, Error::WRONG_PARAMS,
                "a stop does not make the good");
        // A good that the transporter carries containers for already needs no further licence.
        require(transporter.containers.contains(stop.load) || licences::countFree(realm, owner, stop.load) > 0,
                Error::NOT_ENOUGH_RESOURCES, "no licence for a good is free");
    }
    if (stop.unload != 0) {
        // Called only to refuse an unknown good.
        realm.tables.good(stop.unload);
    }
}

// Needs at least one stop, which start() sees to.
void checkRoute(Realm& realm, const Transporter& transporter, const std::vector<Stop>& stops) {
    require(stops.size() <= MAX_STOPS, Error::WRONG_PARAMS, "a route has at most 50 stops");
    const std::size_t atFirst = std::ranges::count(stops, stops.front().locationId, &Stop::locationId);
    // At least one stop has to lie elsewhere: A, B, A passes, but A, A is refused. With the
    // latter, serveStops() would circle through the stops for ever. A single stop means parking
    // and never enters that loop.
    require(stops.size() == 1 || atFirst < stops.size(), Error::WRONG_PARAMS, "the route leads nowhere");
    for (const Stop& stop : stops) {
        checkStop(realm, transporter, stop);
    }
}

void deliver(Realm& realm, Transporter& transporter, Location& location, double time) {
    Player& owner = realm.player(transporter.playerId);
    const int good = std::exchange(transporter.cargoGood, 0);
    const int amount = std::exchange(transporter.cargoAmount, 0);
    // Asked before receive() takes the goods in, so the load is paid at the price found on
    // arrival.
    const double revenue = economy::price(realm, location, owner, good) * amount;
    economy::receive(realm, location, owner, good, amount);
    if (realm.stage == Stage::Ended) {
        return; // Nobody pays any more.
    }

    wallet::earn(realm, owner, Resource::MONEY, revenue);
    // A revenue of 2500 gives 25 points.
    wallet::earn(realm, owner, Resource::POINTS, revenue / MONEY_PER_POINT);
    owner.earnings.add(time, revenue);
    transporter.earnings.add(time, revenue);
    transporter.routeRevenue += revenue;
    realm.channel.push(owner.id, Event::TRANSPORTER_EARN,
                       {{"locationId", location.id}, {"revenue", revenue}, {"goodType", good}, {"amount", amount}});
}

/// Gives the seconds that it takes.
double load(Realm& realm, Transporter& transporter, Location& factory, int good) {
    const Player& owner = realm.player(transporter.playerId);
    transporter.cargoGood = good;
    transporter.cargoAmount = transporter.containers[good];
    factory.transports[good][owner.id] += transporter.cargoAmount;
    ++factory.loads;
    const double efficiency = traits::value(realm, transporter, Trait::EFFICIENCY);
    // An efficiency of 0.25 turns a wait of 40 seconds into 30; from 1 upwards there is no wait.
    return WaitTime::at(realm, factory, owner).result * std::max(0.0, 1 - efficiency);
}

/// Does what the route asks where the transporter stands, and gives the time at which it is done.
double serveStops(Realm& realm, Transporter& transporter, double time) {
    Location& location = realm.location(transporter.to);
    // Serves stops in a row that share this place, and ends at the first one elsewhere.
    while (transporter.stops.size() > 1 && transporter.stops.at(transporter.nextStop).locationId == location.id) {
        const Stop& stop = transporter.stops[transporter.nextStop];
        // Unloading comes first, so that the same stop can fill the emptied transporter again.
        if (stop.unload != 0 && stop.unload == transporter.cargoGood) {
            deliver(realm, transporter, location, time);
        }
        if (stop.load != 0) {
            time += load(realm, transporter, location, stop.load);
        }
        // The route is a circle: after the last stop comes the first.
        transporter.nextStop = (transporter.nextStop + 1) % static_cast<int>(transporter.stops.size());
    }
    return time;
}

double legSeconds(Realm& realm, const Transporter& transporter) {
    const bool restricted = traits::isRestricted(realm, transporter);
    const double pace = restricted ? realm.tables.setting("transporter", "restrictedSpeedFactor") : 1;
    // Needs a direct track from `from` to `to`. A length of 600 at speed 20 takes 30 seconds, or
    // 60 where a restriction halves the pace.
    return realm.map.site(transporter.from).tracks.at(transporter.to) / (traits::speed(realm, transporter) * pace);
}

/// Takes the transporter on from `to`, where it stands at the time; it parks when there is nowhere to go.
void beginLeg(Realm& realm, Transporter& transporter, double time) {
    std::vector<int>& way = transporter.way;
    // While places are left on the way, the transporter merely passes through and no stop is
    // served.
    if (way.empty()) {
        time = serveStops(realm, transporter, time);
        way = realm.map.findWay(transporter.to, transporter.stops.at(transporter.nextStop).locationId,
                                realm.player(transporter.playerId).network);
    }
    transporter.from = transporter.to;
    // Loading has moved the time on, so the departure may lie in the future.
    transporter.departure = transporter.arrival = time;
    if (!way.empty()) {
        transporter.to = way.front();
        way.erase(way.begin());
        // Only now are both ends of the new leg set, and legSeconds() reads them.
        transporter.arrival += legSeconds(realm, transporter);
    }
}

void wear(Realm& realm, Transporter& transporter) {
    const double hours = (transporter.arrival - transporter.departure) / HOUR;
    const double strain = transporter.boost ? realm.tables.setting("transporter", "boostPenaltyFactor") : 1;
    const double frailty = std::max(0.0, 1 - traits::value(realm, transporter, Trait::RELIABILITY));
    // Two hours at a decrease of 0.01, with a boost factor of 3 and a reliability of 0.5, cost 2 *
    // 0.01 * 3 * 0.5 = 0.03.
    const double loss = hours * realm.tables.setting("transporter", "stateDecreasePerHour") * strain * frailty;
    transporter.condition = std::max(WORST_CONDITION, transporter.condition - loss);
}

void announceLeg(Realm& realm, const Transporter& transporter) {
    if (transporter.stops.size() < 2) {
        // A client that watches this transporter would never ask for its next leg.
        realm.channel.pushToAll(Event::TRANSPORTER_INFO, fleet::record(realm, transporter));
    } else if (realm.channel.isOnline(transporter.playerId)) {
        realm.channel.push(transporter.playerId, Event::TRANSPORTER_INFO, fleet::record(realm, transporter));
    }
}

} // namespace

void start(Realm& realm, Transporter& transporter, std::vector<Stop> stops) {
    if (stops.empty()) {
        stops.push_back({transporter.to}); // It parks where it is, or at the end of its leg.
    }
    // Comes before any change, so a refused route leaves the old one running.
    checkRoute(realm, transporter, stops);
    transporter.stops = std::move(stops);
    transporter.nextStop = 0;
    transporter.way.clear();
    // What is aboard is given up without payment.
    transporter.cargoGood = transporter.cargoAmount = 0;
    transporter.routeStart = realm.now;
    transporter.routeRevenue = 0;
    licences::assign(realm, transporter);
    // A departure still ahead means that it is loading at `from` and can turn to the new route at
    // once. One on the road finishes its leg first; its way is empty now, so advance() then goes
    // on with the new stops.
    if (transporter.isParked() || transporter.departure > realm.now) {
        // beginLeg() sets out from `to`, so this puts the transporter back where it really stands.
        transporter.to = transporter.from;
        beginLeg(realm, transporter, realm.now);
    }
}

void advance(Realm& realm) {
    for (auto& [id, transporter] : realm.transporters) {
        bool moved = false;
        // Several legs may have ended since the last call: with an arrival at 90, legs of 8
        // seconds and no loading, a call at 100 handles the arrivals at 90 and 98.
        while (!transporter.isParked() && transporter.arrival <= realm.now) {
            // Has to run first, as beginLeg() overwrites the times of the leg that it reads.
            wear(realm, transporter);
            beginLeg(realm, transporter, transporter.arrival);
            moved = true;
        }
        // Told once, after the last leg, so the client sees only where the transporter is now.
        if (moved) {
            announceLeg(realm, transporter);
        }
    }
}

} // namespace quellan::standin::driving
