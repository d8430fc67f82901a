#pragma once

#include "harness/app/Visit.h"
#include "play/survival/Fate.h"
#include "play/survival/HostileLink.h"
#include "play/survival/Monkey.h"

namespace quellan::test {

/// One round of the game on one device, played by the monkey over as many runs of the client as it takes. The same
/// rules and seed give the same game.
class Ordeal {
public:
    struct Rules {
        bool rich = false;
        bool tutorials = true;
        bool onPhone = false;
        HostileLink::Temper temper{};
        /// After so many actions the client is closed and started again.
        int actionsInAVisit = 750;
    };

    Ordeal(const Rules& rules, int seed, Journal& journal);

    /// Throws when the player gets stuck or loses their game.
    void play(int actions);

private:
    /// Notes when it has told the client, truly or not, that a guest's token is no good.
    struct Server : HostileLink {
        using HostileLink::HostileLink;
        platform::HttpResponse pass(const Request& request) override;

        bool refusedToken = false;
    };

    ClientOptions clientOptions();
    void makeGuest();
    /// Gives the number of actions taken, which is less than asked for when the client ends.
    int playVisit(int actions);
    /// Listens to the button that confirms a warning of the guest's loss, if one is shown.
    void watchForWarning();
    void letPlayerGoOn(Visit& visit, Monkey& monkey);
    void checkThatGameResumes();

    Rules mRules;
    Dice mDice;
    Journal& mJournal;
    Spoiler mSpoiler{mDice};
    Server mServer;
    Fate mFate{mServer, mDice, mJournal};
    Monkey::Memory mMemory;
    DeviceStorage mStorage;
    /// The guest whom the device has to resume; 0 once they have registered, or the monkey has gone on without them
    /// after a confirmed warning or a refused token.
    int mGuestId = 0;
    bool mWarningConfirmed = false; ///< in this run of the client
};

} // namespace quellan::test
