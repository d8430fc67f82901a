#pragma once

#include <functional>
#include <stdexcept>

#include "game/data/TransporterView.h"
#include "game/manager/TransporterManager.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/Factory.h"
#include "game/world/entities/Transporter.h"

namespace quellan::test {

// Where a new guest finds things: the first colony, and the factories about it.

inline constexpr int HOME = 1;

inline Factory& homeFactory(const std::function<bool(const Factory&)>& matches) {
    for (int id = HOME * 100 + 1; Factory* factory = Factory::find(id); ++id) {
        if (matches(*factory)) {
            return *factory;
        }
    }
    throw std::logic_error("the home colony has no such factory");
}

/// The nearest one that makes the good. Those of food and salts adjoin the colony.
inline Factory& homeFactory(GoodType output) {
    return homeFactory([output](const Factory& factory) { return factory.isOutputGood(output); });
}

/// It needs two builders.
inline Factory& homeBuildingSite() {
    return homeFactory([](const Factory& factory) { return factory.type() == 11; });
}

inline TransporterView& ownFleet() {
    return *TransporterManager::instance().view();
}

inline Transporter& firstTransporter() {
    return *ownFleet().transporters().front();
}

/// Tells only the client that the first transporter is halfway from home to a neighbour, and hardly moves.
inline Transporter& driveHalfwayTo(const Location& neighbour) {
    firstTransporter().applyData({{"from", HOME}, {"to", neighbour.id()}, {"started", -10'000}, {"arrives", 10'000}});
    return firstTransporter();
}

} // namespace quellan::test
