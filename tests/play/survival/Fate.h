#pragma once

#include "harness/app/StandinLink.h"
#include "play/survival/Dice.h"
#include "play/survival/Journal.h"

namespace quellan::test {

/// What befalls the client's player without their doing: other players turn to them, eras pass, the round ends.
class Fate {
public:
    Fate(StandinLink& server, Dice& dice, Journal& journal) : mServer(server), mDice(dice), mJournal(journal) {}

    /// Money, plugins, a fleet, and perhaps all techs and a plus account.
    void makeRich();
    void strike();
    /// The same, but no time passes that the client does not know of.
    void strikeAtOnce();

private:
    void giveItem();
    void advanceRound();
    void beApproached();

    StandinLink& mServer;
    Dice& mDice;
    Journal& mJournal;
};

} // namespace quellan::test
