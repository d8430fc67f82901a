#pragma once

#include <utility>
#include <vector>

#include "standin/Options.h"
#include "standin/content/Map.h"
#include "standin/content/Tables.h"
#include "standin/state/State.h"
#include "standin/wire/EventChannel.h"
#include "standin/wire/Refusal.h"

namespace quellan::standin {

/// What the rules work on: the state, with the content that it refers to and the channel that tells of its changes.
struct Realm : State {
    Realm(Map playedMap, Options chosenOptions) : map(std::move(playedMap)), options(std::move(chosenOptions)) {}

    const Tables tables;
    const Map map;
    Options options;
    EventChannel channel;

    // An unknown id refuses the request.
    Player& player(int id);
    Transporter& transporter(int id);
    Location& location(int id);
    Guild& guild(int id);

    std::vector<Transporter*> fleetOf(const Player& owner);
    std::vector<Player*> membersOf(int guildId);

    int newId() { return ++lastId; }
    /// From 0 to just below the limit; the same for the same seed.
    int random(int limit);

    /// A moment as the wire has it: seconds of the client's clock from now.
    double fromNow(double time) const { return (time - now) / options.speed; }
    /// The same rounded up, so that a moment still ahead never reads as 0.
    int wholeFromNow(double time) const { return ceilToInt(fromNow(time)); }
    /// A span of game time in seconds of the client's clock.
    double onClock(double span) const { return span / options.speed; }
    /// A speed or an income as the client's clock measures it.
    double rateOnClock(double rate) const { return rate * options.speed; }
};

} // namespace quellan::standin
