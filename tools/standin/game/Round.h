#pragma once

// The course of a round: its beginning, the passing of time, its eras and its end; and the master server's list.

#include "standin/game/Routes.h"

namespace quellan::standin::round {

/// Sets up the locations and the neighbours of a new realm. Of the round before it, only people's accounts go on.
void begin(Realm& realm, const State& previous = {});
/// Lets everything happen that falls due up to the time.
void advanceTo(Realm& realm, double time);

/// These two move the round's start so that the era, or the stage, begins now.
void jumpToEra(Realm& realm, int era);
void jumpToStage(Realm& realm, Stage stage);

/// The factor by which prices, research and scores are raised from the endgame on; before, 1.
double boom(const Realm& realm);

void addRoutes(Routes& routes);

} // namespace quellan::standin::round
