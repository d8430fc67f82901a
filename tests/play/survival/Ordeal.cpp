/*
 * Plays one round with random actions and throws when the player gets stuck or the guest's game is
 * gone. play() makes a guest, plays visits until the actions are used up, and then starts the
 * client once more to see that the same guest comes back. The visits share the device storage, the
 * server and the monkey's memory, so each run of the client goes on from the one before. mGuestId
 * carries the verdict from visit to visit: playVisit() sets it to 0 once the guest can no longer
 * be expected, and the last check then does nothing.
 */
#include "play/survival/Ordeal.h"

#include <algorithm>
#include <cstdint>
#include <stdexcept>
#include <string>

#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "screens/GameModes.h"
#include "screens/PopUp.h"
#include "screens/user/Login.h"
#include "standin/game/Realm.h"
#include "support/Text.h"
#include "system/UI/XButton.h"
#include "system/app/Stage.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan::test {
namespace {

constexpr int ERAS = 6;
constexpr int NEIGHBOURS = 12;
// At the default of 750 actions a visit, this makes about 22 strikes.
constexpr double FATE_PER_ACTION = 0.03;
/// Longer than any answer is late.
constexpr int SECONDS_TO_RECOVER = 20;
constexpr int TAPS_TO_THE_MAP = 600;

platform::DeviceFacts phone() {
    return {.manufacturer = "Android Linux",
            .runtimeVersion = "AND 2,0,0,0",
            .screenDpi = 400,
            .screenWidth = 1280,
            .screenHeight = 720,
            .maxTouchPoints = 5};
}

bool clientHasEnded() {
    return Stage::instance().exitRequested();
}

} // namespace

// Lets HostileLink answer first and then reads what the client will get, so that invented refusals
// count as well as real ones. Only a login without an account matters here. The flag is only ever
// raised in this method; playVisit() clears it.
platform::HttpResponse Ordeal::Server::pass(const Request& request) {
    platform::HttpResponse response = HostileLink::pass(request);
    if (request.path == "user/login" && request.params["useAccount"] == false) {
        const Errors error{Value::parse(response.body).value_or(Value())["error"]["code"].toInt()};
        refusedToken |=
            error == Errors::UNAUTHORIZED || error == Errors::WRONG_CREDENTIALS || error == Errors::ENTITY_NOT_FOUND;
    }
    return response;
}

// Members are initialised in the order of the header, so mDice is seeded before the server's era
// is drawn from it. A round that is not rich draws nothing and begins in era 0.
Ordeal::Ordeal(const Rules& rules, int seed, Journal& journal)
    : mRules(rules),
      mDice(seed),
      mJournal(journal),
      mServer({.seed = static_cast<std::uint32_t>(seed),
               .era = rules.rich ? mDice.below(ERAS) : 0,
               .neighbours = NEIGHBOURS},
              mDice, mSpoiler, journal) {
    // The random numbers of Utils do not come from mDice, so they need the seed too if a seed is
    // to repeat its game.
    Utils::seedRandom(seed);
}

void Ordeal::play(int actions) {
    makeGuest();
    while (actions > 0) {
        // playVisit() reports at least 1 even when the client ends before the first action, so
        // this loop comes to an end. Without early ends, 2000 actions are played as 750, 750 and
        // 500.
        actions -= playVisit(std::min(actions, mRules.actionsInAVisit));
    }
    checkThatGameResumes();
}

ClientOptions Ordeal::clientOptions() {
    ClientOptions options{.parameters = {{"lang", mDice.chance(0.5) ? "en-US" : "de-DE"}}};
    if (mRules.onPhone) {
        options.device = phone();
        options.profile = platform::GpuProfile::CONSTRAINED;
    }
    return options;
}

// The visit ends with this method, so the first playVisit() finds a closed client and a storage
// that knows the guest. The temper of the rules is set only there and does not apply yet.
void Ordeal::makeGuest() {
    Visit visit(mStorage);
    visit.startAsGuest(mDice.below(4));
    visit.waitFor([] { return ProfileManager::instance().id() != 0; }, "the new guest");
    mGuestId = mServer.playerId();
    if (mRules.rich) {
        mFate.makeRich();
    }
    if (!mRules.tutorials) {
        for (const Value& tutorial : mServer.realm().tables.all()["tutorial"].values()) {
            mServer.callAs(mGuestId, "player/tutorial/mark", {{"tutorial", tutorial["id"]}});
        }
    }
}

int Ordeal::playVisit(int actions) {
    mJournal.note("the client starts");
    mServer.setTemper(mRules.temper);
    Visit visit(mStorage, clientOptions());
    Monkey monkey(visit, mDice, mJournal, mMemory, mRules.onPhone);
    visit.waitFor([] { return UIDriver::shown("uiImgLoadingBG") != nullptr; }, "the loading screen");

    // Both flags tell of one visit. Left over from the last, they could excuse the loss of a guest
    // in this one.
    mWarningConfirmed = mServer.refusedToken = false;
    int taken = 0;
    for (; taken < actions && !clientHasEnded(); ++taken) {
        mServer.clearHistory();
        mServer.stir();
        if (mDice.chance(FATE_PER_ACTION)) {
            mFate.strike();
        }
        // Comes before the monkey acts, because the listener has to be on the button when it is
        // pressed.
        watchForWarning();
        monkey.act();
        mJournal.reach("views", std::to_string(static_cast<int>(gameModes().view())));
    }
    mServer.calmDown();
    letPlayerGoOn(visit, monkey);
    // A confirmed warning or a refused token does not release the guest by itself. If the client
    // still runs and the server still has the same player, the guest has to be resumed later.
    const bool wentOn = clientHasEnded() || mServer.playerId() != mGuestId;
    const auto& players = mServer.realm().players;
    const auto guest = players.find(mGuestId);
    // A server that starts again after the end of a round begins a new one, without the players of the old.
    if (guest == players.end() || guest->second.accountId != 0 ||
        ((mWarningConfirmed || mServer.refusedToken) && wentOn)) {
        mGuestId = 0;
    }
    return std::max(taken, 1);
}

// Runs before every action and may add its listener to the same button repeatedly, which makes no
// difference, as the listener only sets a flag.
void Ordeal::watchForWarning() {
    XDisplayObject* confirm = UIDriver::shown("uiBtA");
    if (confirm && (UIDriver::showsText(Loca::translate("SID_GUEST_LOSS_MESSAGE")) ||
                    UIDriver::showsText(Loca::translate("SID_UNREGISTERED_LOGOFF_MESSAGE")))) {
        confirm->addXEventListener(XButton::PRESSED_EVENT, Listener::unowned([this] { mWarningConfirmed = true; }));
    }
}

void Ordeal::letPlayerGoOn(Visit& visit, Monkey& monkey) {
    mJournal.note("all is calm");
    visit.resize(platform::HeadlessWindow::DEFAULT_WIDTH, platform::HeadlessWindow::DEFAULT_HEIGHT);
    visit.client.run(SECONDS_TO_RECOVER * 1000, 1000);
    // A round that has ended takes no new players, and the monkey forgets its passwords.
    const auto mayGoOn = [] { return clientHasEnded() || Monkey::isFreeOnTheMap() || XScreen::isScreenOpen<Login>(); };
    // Looks at the screen before each tap. If 600 taps have not led to the map, the login or the
    // end of the client, the next look throws and lists the texts on screen.
    for (int taps = 0; !mayGoOn(); ++taps) {
        if (taps == TAPS_TO_THE_MAP) {
            throw std::runtime_error("The player is stuck. On screen: " + join(UIDriver::texts(), " | "));
        }
        watchForWarning();
        monkey.headForTheMap();
    }
}

// Opens a new visit on the same storage, so the guest can come back only through what the device
// has kept. With a guest id of 0 there is nobody to look for.
void Ordeal::checkThatGameResumes() {
    if (mGuestId == 0) {
        return;
    }
    mJournal.note("the client starts a last time");
    Visit visit(mStorage);
    visit.awaitMap();
    if (ProfileManager::instance().id() != mGuestId) {
        throw std::runtime_error("The guest's game is lost");
    }
}

} // namespace quellan::test
