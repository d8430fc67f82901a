/*
 * Decides when the hints about the account, the shop and the first steps hold. The constructors
 * give BaseHint the fixed facts, and check() answers from the player's profile and from how often
 * a tutorial was solved. Some hints end for good with the first solve, while others follow the
 * profile alone and can return.
 */
#include "screens/tutorial/hints/AccountHints.h"

#include "screens/tutorial/hints/HintInputs.h"
#include "screens/tutorial/tutorials/AccountTutorials.h"
#include "screens/tutorial/tutorials/MapTutorials.h"
#include "screens/tutorial/tutorials/ShopTutorials.h"
#include "support/TimeUnits.h"

namespace quellan {

using namespace hints;

HintWelcome::HintWelcome(int prio)
    : BaseHint(Tutorial::WELCOME, prio, HINT_ULTRA, tutorialOf<TutorialWelcome>, "bt_round_info") {}

// Closing the slideshow early solves nothing, so this goes on holding until the player has points.
bool HintWelcome::check() {
    return neverSolved(id()) && profile().points() == 0;
}

HintColonyTickInfo::HintColonyTickInfo(int prio)
    : BaseHint(Tutorial::COLONY_TICK_INFO, prio, HINT_LOW, nullptr, "nice_points") {}

bool HintColonyTickInfo::check() {
    return true;
}

HintSettlerAccountWarning::HintSettlerAccountWarning(int prio)
    : BaseHint(Tutorial::SETTLER_ACCOUNT_WARNING, prio, HINT_LOW, nullptr, "icon_veteran_pack_small") {}

// The bound is strict: with exactly one day left there is no warning yet.
bool HintSettlerAccountWarning::check() {
    return profile().plusAccoutDuration() < SECONDS_PER_DAY;
}

HintFreeLottery::HintFreeLottery(int prio)
    : BaseHint(Tutorial::FREE_LOTTERY, prio, HINT_ESSENTIAL, tutorialOf<TutorialFreeLottery>, "bt_round_laf") {}

// Solving the tutorial does not end this hint; it holds as long as a ticket is left.
bool HintFreeLottery::check() {
    return profile().lotteryTickets() > 0;
}

HintUseMap::HintUseMap(int prio)
    : BaseHint(Tutorial::USE_MAP, prio, HINT_NORMAL, tutorialOf<TutorialUseMap>, "bt_round_radar") {}

bool HintUseMap::check() {
    return neverSolved(id());
}

HintRanking::HintRanking(int prio)
    : BaseHint(Tutorial::RANKING, prio, HINT_NORMAL, tutorialOf<TutorialRanking>, "bt_round_efficiency") {}

bool HintRanking::check() {
    return neverSolved(id());
}

HintHelp::HintHelp(int prio)
    : BaseHint(Tutorial::CLICK_HELP_FOR_HELP, prio, HINT_NORMAL, tutorialOf<TutorialClickHelp>, "bt_round_help") {}

bool HintHelp::check() {
    return neverSolved(id());
}

HintConnectRandomLocation::HintConnectRandomLocation(int prio)
    : BaseHint(Tutorial::CONNECT_RANDOM_LOCATION, prio, HINT_NORMAL, tutorialOf<TutorialConnectRandomLocation>,
               "bt_round_connect") {}

// Having solved either of the two connection tutorials is enough to end it.
bool HintConnectRandomLocation::check() {
    return neverSolved(id()) && neverSolved(Tutorial::CONNECT_LOCATION);
}

HintRegister::HintRegister(int prio)
    : BaseHint(Tutorial::REGISTER, prio, HINT_ESSENTIAL, tutorialOf<TutorialRegister>, "bt_round_modifiy") {}

// This and HintRegisterFB split the unregistered players by where they play, so at most one of
// them holds.
bool HintRegister::check() {
    return !profile().registered() && !profile().isInFacebookCanvas();
}

HintRegisterFB::HintRegisterFB(int prio)
    : BaseHint(Tutorial::REGISTER_FB, prio, HINT_ESSENTIAL, tutorialOf<TutorialRegisterFB>) {}

bool HintRegisterFB::check() {
    return !profile().registered() && profile().isInFacebookCanvas();
}

HintFreeSettlerAccount::HintFreeSettlerAccount(int prio)
    : BaseHint(Tutorial::FREE_SETTLER_ACCOUNT, prio, HINT_NORMAL, tutorialOf<TutorialFreeSettlerAccount>,
               "icon_veteran_pack_small") {}

// Ends with the first solve or as soon as the player has the account, whichever comes first.
bool HintFreeSettlerAccount::check() {
    return neverSolved(id()) && !profile().plusAccout();
}

HintStarterPackage::HintStarterPackage(int prio)
    : BaseHint(Tutorial::STARTER_PACKAGE, prio, HINT_NORMAL, tutorialOf<TutorialStarterPackage>,
               "icon_veteran_pack_small") {}

// With protection 0.2 and 500 points only the first call is on, so the hint holds until it is
// solved once. At protection 0.02, which is below 1/48 (about 0.0208), the last call is on as
// well, and the hint holds again until the second solve. With protection at 0 the points alone
// decide: 1000 gives the first call, 1300 both, and 1500 only the first.
bool HintStarterPackage::check() {
    const double protection = profile().noobFactor();
    const int points = toInt(profile().points());
    const bool firstCall = (protection > 0 && protection < 0.25) || (points > 750 && points <= 1500);
    const bool lastCall = (protection > 0 && protection < 1.0 / 48) || (points > 1250 && points < 1500);
    return (timesSolved(id()) < 1 && firstCall) || (timesSolved(id()) < 2 && lastCall);
}

} // namespace quellan
