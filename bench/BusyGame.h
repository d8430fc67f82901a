#pragma once

#include <functional>

#include "harness/app/Game.h"

namespace quellan::bench {

/// The processor's seconds for the client's share of the work.
double secondsFor(const test::Game& game, const std::function<void()>& work);

/// The whole client on the null GPU, over a home colony where the player's whole fleet drives in view. It rains, all
/// effects are on, and the fleet list is open.
class BusyGame : public test::Game {
public:
    explicit BusyGame(int fleetSize, standin::Options round = {});

    static int movingInView();

private:
    void addFleet(int size);
};

} // namespace quellan::bench
