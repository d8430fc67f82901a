#pragma once

#include <vector>

#include "bake/frame/Source.h"
#include "bake/map/Spot.h"

namespace quellan::bake::map {

/// A straight arm of the sea.
struct Strait {
    Spot from;
    Spot to;
    double halfWidth = 0;

    double distanceTo(Spot spot) const;
};

/// What a ".map" source lays down by hand. Everything else on the map follows from it.
struct Plan {
    /// The camera goes no further from the centre, so nothing may stand beyond.
    static constexpr double REACH = 460;

    static Plan read(const Source& source);

    /// The index of the colony whose region holds the spot.
    int nearestColony(Spot spot) const;
    int factoriesPerColony() const;

    int seed = 0;
    /// Takes the blame when the land turns out unfit.
    int seedLine = 1;
    std::vector<Spot> colonies;
    /// Location types, in rings from the colony outwards.
    std::vector<std::vector<int>> factoryRings;
    /// The location types of the factories on the passes.
    std::vector<int> outposts;
    std::vector<Circle> seas;
    std::vector<Strait> straits;
    std::vector<Circle> craters;
};

} // namespace quellan::bake::map
