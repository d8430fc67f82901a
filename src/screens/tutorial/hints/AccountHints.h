/*
 * Declares the hints that send a player to the account, the shop, the map and the help. A hint
 * hands BaseHint its tutorial id, priority, type, the tutorial to start and mostly an icon, and
 * check() says whether it applies now. The classes hold no fields of their own, so an answer can
 * change between two calls as the profile or the solve counts change.
 */
#pragma once

#include "screens/tutorial/hints/HintInputs.h"
#include "screens/tutorial/tutorials/AccountTutorials.h"
#include "screens/tutorial/tutorials/MapTutorials.h"
#include "screens/tutorial/tutorials/ShopTutorials.h"
#include "support/Numbers.h"
#include "support/TimeUnits.h"

namespace quellan::hints {

// The hints about the account, the shop and finding one's way round.

class HintWelcome : public BaseHint {
public:
    // HINT_ULTRA takes the close button off the hint dialog, so a new player is led into the
    // slideshow.
    explicit HintWelcome(int prio)
        : BaseHint(Tutorial::WELCOME, prio, HINT_ULTRA, tutorialOf<TutorialWelcome>, "bt_round_info") {}

    bool check() override { return neverSolved(id()) && profile().points() == 0; }
};

/// Always holds.
class HintColonyTickInfo : public BaseHint {
public:
    // There is no tutorial to start, so the dialog for this hint hides uiBtHowTo and only informs.
    explicit HintColonyTickInfo(int prio)
        : BaseHint(Tutorial::COLONY_TICK_INFO, prio, HINT_LOW, nullptr, "nice_points") {}

    bool check() override { return true; }
};

/// Less than a day of plus account is left, or none.
class HintSettlerAccountWarning : public BaseHint {
public:
    explicit HintSettlerAccountWarning(int prio)
        : BaseHint(Tutorial::SETTLER_ACCOUNT_WARNING, prio, HINT_LOW, nullptr, "icon_veteran_pack_small") {}

    bool check() override { return profile().plusAccoutDuration() < SECONDS_PER_DAY; }
};

// Follows the tickets and not the solve count, so new tickets bring it back.
class HintFreeLottery : public BaseHint {
public:
    explicit HintFreeLottery(int prio)
        : BaseHint(Tutorial::FREE_LOTTERY, prio, HINT_ESSENTIAL, tutorialOf<TutorialFreeLottery>, "bt_round_laf") {}

    bool check() override { return profile().lotteryTickets() > 0; }
};

// Offered until its tutorial is solved for the first time; the state of the map plays no part.
class HintUseMap : public BaseHint {
public:
    explicit HintUseMap(int prio)
        : BaseHint(Tutorial::USE_MAP, prio, HINT_NORMAL, tutorialOf<TutorialUseMap>, "bt_round_radar") {}

    bool check() override { return neverSolved(id()); }
};

// A one-time hint: the first solve ends it, whatever the player's rank.
class HintRanking : public BaseHint {
public:
    explicit HintRanking(int prio)
        : BaseHint(Tutorial::RANKING, prio, HINT_NORMAL, tutorialOf<TutorialRanking>, "bt_round_efficiency") {}

    bool check() override { return neverSolved(id()); }
};

// Like the map and ranking hints, it depends on its own solve count alone.
class HintHelp : public BaseHint {
public:
    explicit HintHelp(int prio)
        : BaseHint(Tutorial::CLICK_HELP_FOR_HELP, prio, HINT_NORMAL, tutorialOf<TutorialClickHelp>, "bt_round_help") {}

    bool check() override { return neverSolved(id()); }
};

// Gives way to the other connection tutorial: a player who has solved CONNECT_LOCATION no longer
// needs this one, even if its own count is 0.
class HintConnectRandomLocation : public BaseHint {
public:
    explicit HintConnectRandomLocation(int prio)
        : BaseHint(Tutorial::CONNECT_RANDOM_LOCATION, prio, HINT_NORMAL, tutorialOf<TutorialConnectRandomLocation>,
                   "bt_round_connect") {}

    bool check() override { return neverSolved(id()) && neverSolved(Tutorial::CONNECT_LOCATION); }
};

// For a guest who plays outside the social network's page. It ignores the solve count, so only
// registering, or moving into that page, ends it.
class HintRegister : public BaseHint {
public:
    explicit HintRegister(int prio)
        : BaseHint(Tutorial::REGISTER, prio, HINT_ESSENTIAL, tutorialOf<TutorialRegister>, "bt_round_modifiy") {}

    bool check() override { return !profile().registered() && !profile().isInFacebookCanvas(); }
};

/// For a guest who plays inside the social network's page.
class HintRegisterFB : public BaseHint {
public:
    explicit HintRegisterFB(int prio)
        : BaseHint(Tutorial::REGISTER_FB, prio, HINT_ESSENTIAL, tutorialOf<TutorialRegisterFB>) {}

    bool check() override { return !profile().registered() && profile().isInFacebookCanvas(); }
};

// Unlike HintSettlerAccountWarning, which can return whenever the time runs low, this one is over
// after one solve.
class HintFreeSettlerAccount : public BaseHint {
public:
    explicit HintFreeSettlerAccount(int prio)
        : BaseHint(Tutorial::FREE_SETTLER_ACCOUNT, prio, HINT_NORMAL, tutorialOf<TutorialFreeSettlerAccount>,
                   "icon_veteran_pack_small") {}

    bool check() override { return neverSolved(id()) && !profile().plusAccout(); }
};

/// Offered twice, as the newcomer protection runs out or the points grow.
class HintStarterPackage : public BaseHint {
public:
    explicit HintStarterPackage(int prio)
        : BaseHint(Tutorial::STARTER_PACKAGE, prio, HINT_NORMAL, tutorialOf<TutorialStarterPackage>,
                   "icon_veteran_pack_small") {}

    bool check() override {
        // Protection counts only while it is above 0; once it has run out, the points decide.
        const double protection = profile().noobFactor();
        const int points = toInt(profile().points());
        // The ranges of the last call lie inside those of the first: 1/48 is below 0.25, and 1251
        // to 1499 points are within 751 to 1500. A change to one bound should keep that nesting,
        // or an unsolved hint could skip its first call.
        const bool firstCall = (protection > 0 && protection < 0.25) || (points > 750 && points <= 1500);
        const bool lastCall = (protection > 0 && protection < 1.0 / 48) || (points > 1250 && points < 1500);
        // The second half matters for a player with exactly one solve; with none the first half
        // already covers it, and from two on neither holds.
        return (timesSolved(id()) < 1 && firstCall) || (timesSolved(id()) < 2 && lastCall);
    }
};

} // namespace quellan::hints
