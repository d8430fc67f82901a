#pragma once

#include "standin/game/Realm.h"

namespace quellan::standin {

/// How long a player's transporter waits for its load at a factory. Each figure is the seconds after one more
/// influence has been taken into account.
struct WaitTime {
    double base = 0;
    double workload = 0;
    double invest = 0;
    double investGuild = 0;
    double fillLevel = 0;
    double majority = 0;
    double result = 0;

    /// `extraInvestment` asks how it would be after the player had invested so much more.
    static WaitTime at(Realm& realm, const Location& factory, const Player& player, double extraInvestment = 0);
    Value record(const Realm& realm) const;
};

} // namespace quellan::standin
