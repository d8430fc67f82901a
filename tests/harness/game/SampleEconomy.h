#pragma once

#include "enums/GoodType.h"
#include "enums/LocationType.h"
#include "harness/FakeClock.h"
#include "harness/FakeServer.h"
#include "harness/Warnings.h"

namespace quellan {
class Location;
class Track;
class Transporter;
} // namespace quellan

namespace quellan::test {

/// A small configuration on a flat, empty map, with a logged-in player and no screens: the ground for tests of the
/// economy. Salts (solid, level 1) come from salt mines and go to food factories; water (liquid, level 2) comes from
/// waterworks and goes to food factories too.
class SampleEconomy {
public:
    static constexpr int PLAYER = 7;

    // The transporter types: all have speed 10, capacity 20 and efficiency 0.5, cost 10001, and carry solids.
    static constexpr int WHEELED = 1;   ///< era 2; techs 11 and 12 unlock the first two of its three upgrades
    static constexpr int HOVERING = 17; ///< era 4
    static constexpr int FLYING = 27;   ///< era 7

    static constexpr int CAPACITY_PLUGIN = 5; ///< +10 % and +2
    static constexpr int SPEED_PLUGIN = 6;
    static constexpr int PLAYER_PLUGIN = 8;
    static constexpr int PACKAGE = 10000;

    /// An answer to "config/data".
    static Value configuration();

    SampleEconomy();

    /// A built factory, on the x axis unless `z` is given.
    Location& addFactory(int id, LocationType type, double x, double z = 0);
    /// A straight track, which costs twice its length.
    Track& addTrack(int from, int to);
    /// One more of the player's: wheeled, in full condition, and with whatever the record adds.
    Transporter& addTransporter(int id, const Value& record = {});

    FakeClock time;
    FakeServer server;

private:
    AllowWarnings mNoMeshesNeeded{"mesh/"};
};

} // namespace quellan::test
