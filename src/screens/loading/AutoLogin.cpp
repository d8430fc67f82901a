/*
 * Chooses one way of logging in and follows it through network callbacks to the next screen. The
 * work starts in start(), which polls until the stored secrets can be read or patience runs out;
 * logIn() then picks a branch from the profile and the launch token. The outcomes lead to the
 * server list, the login screen, the new server screen or, for a resumed guest, straight into the
 * game. Failures that leave a guest's account in doubt go through offerRetry(), which can run the
 * whole sequence again. The profile carries the state from one step to the next.
 */
#include "screens/loading/AutoLogin.h"

#include <string>
#include <string_view>

#include "game/Notices.h"
#include "game/profile/ProfileManager.h"
#include "screens/GameModes.h"
#include "screens/PopUp.h"
#include "screens/loading/ConnectionPopup.h"
#include "screens/user/Login.h"
#include "screens/user/NewServer.h"
#include "screens/user/ServerList.h"
#include "screens/user/ServerScreen.h"
#include "screens/user/StartFlow.h"
#include "system/browsergame/Storage.h"
#include "system/config/Deployment.h"
#include "system/dwh/TrackingManager.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"
#include "system/network/ServerManager.h"
#include "system/social/TinyFB.h"
#include "system/utils/Globals.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr std::string_view LAUNCH_TOKEN = "token";

constexpr double KEYRING_POLL_MS = 50;
/// Before the first notice, and between two.
constexpr std::uint32_t KEYRING_NOTICE_MS = 5000;
/// Time enough to type the keyring's password.
constexpr std::uint32_t KEYRING_PATIENCE_MS = 45'000;

ProfileManager& profile() {
    return ProfileManager::instance();
}

// A guest can be resumed only with all three: the session token, no registration, and the server
// that the account lives on.
bool hasGuestSession() {
    return !profile().token().empty() && !profile().registered() && profile().lastServerData().truthy();
}

// A player of whom nothing is known is not kept waiting, and neither is a guest whose token has
// already been read.
bool needsKeyring() {
    const bool knowsSomebody = profile().id() != 0 || profile().hasLoginUserName();
    return knowsSomebody && !hasGuestSession() && Storage::instance().secrets().isReading();
}

} // namespace

void AutoLogin::start() {
    awaitKeyring(Utils::timer(), 0);
}

// Polls by calling itself through a delay, so that the application keeps running meanwhile. The
// start time and the count of notices travel as arguments, and a new start() thus begins with full
// patience. When that is used up, the login goes ahead with whatever has been read.
void AutoLogin::awaitKeyring(std::int64_t since, std::int64_t noticesShown) {
    const std::int64_t waited = Utils::timer() - since;
    if (!needsKeyring() || waited >= KEYRING_PATIENCE_MS) {
        logIn();
        return;
    }
    // Whole periods that have passed: at 4,990 ms it is 0, at 5,010 ms it is 1 and the first toast
    // appears, and at 5,060 ms it is still 1 and nothing is added. A late poll that skips a period
    // shows one toast, not two.
    const std::int64_t noticesDue = waited / KEYRING_NOTICE_MS;
    if (noticesDue > noticesShown) {
        Notices::toast("SID_WAITING_FOR_KEYRING");
    }
    addDelay(KEYRING_POLL_MS, [this, since, noticesDue] { awaitKeyring(since, noticesDue); });
}

// The order of the branches matters. The guest checks come before the social and stored logins, so
// that a guest whose key could not be read is offered a retry instead of being passed over for
// another account.
void AutoLogin::logIn() {
    const std::string launchToken{Globals::instance().getValue(LAUNCH_TOKEN).textView()};
    const bool hasLastServer = profile().lastServerData().truthy();
    const bool inSocialPage = profile().isInFacebookCanvas();
    if (!launchToken.empty()) {
        verifyLaunchToken(launchToken);
    } else if (hasGuestSession()) {
        resumeAnonymousSession();
    } else if (profile().guestAtStake()) {
        offerRetry("SID_GUEST_KEY_UNREADABLE");
    } else if (inSocialPage && !profile().facebookToken().empty()) {
        profile().loginWithFacebook(profile().facebookToken(), {this, &AutoLogin::onStoredSocialToken});
    } else if (inSocialPage && !hasLastServer) {
        loginSocially();
    } else {
        loginAsStored();
    }
}

// The token is checked by the user server, whose address is given explicitly, since no game server
// has been selected on this path.
void AutoLogin::verifyLaunchToken(const std::string& token) {
    ServerManager& servers = ServerManager::instance();
    servers.setToken(token);
    call("user/verify/token", {{"token", token}}, &AutoLogin::onTokenVerified, &AutoLogin::onTokenRejected, {}, nullptr,
         servers.userServerURL());
}

void AutoLogin::onTokenVerified(NetRequest& request) {
    const Value& account = request.data();
    // An answer without a session token is of no use for logging in, so it takes the same path as
    // a refusal, before the profile has been touched.
    if (account["token"].textView().empty()) {
        onTokenRejected(request);
        return;
    }
    profile().setUserName(account["name"].toText());
    profile().setUserLoginName(account["name"].toText());
    profile().setId(account["_id"].toInt());
    profile().setAccountId(account["_id"].toInt());
    profile().setRegistered(true);
    profile().setSessionToken(account["token"].toText());
    TrackingManager::instance().trackEvent("account", "login", "token", 1);
    profile().writeLocalData();
    openServerList();
}

// The launch token must be cleared before logIn() is called again, which would otherwise find it
// and verify it once more, without end. With a guest at stake the second pass resumes the session
// or offers a retry; otherwise the login screen opens.
void AutoLogin::onTokenRejected(NetRequest& request) {
    Globals::instance().setValue(LAUNCH_TOKEN, nullptr);
    ServerManager::instance().setToken({});
    profile().guestAtStake() ? logIn() : openLogin(request);
}

// The server is selected first because this call, unlike the token check, names no address of its
// own.
void AutoLogin::resumeAnonymousSession() {
    ServerScreen::selectServer(profile().lastServerData());
    call("user/login", {{"token", profile().token()}, {"useAccount", false}}, &AutoLogin::onSessionResumed,
         &AutoLogin::onSessionFailed);
}

// Tells a refusal of the guest from a failure that says nothing about the account. The first three
// errors mean that the server does not accept this guest, so the refusal is noted and the stored
// login is tried. The others, unknown ones included, keep the guest and offer a retry.
void AutoLogin::onSessionFailed(NetRequest& request) {
    switch (request.error()) {
        case Errors::UNAUTHORIZED:
        case Errors::WRONG_CREDENTIALS:
        case Errors::ENTITY_NOT_FOUND:
            profile().noteGuestRefused();
            return loginAsStored();
        case Errors::SERVICE_NOT_FOUND:
            return offerRetry("SID_GUEST_SERVER_UNREACHABLE");
        case Errors::VERSION_TOO_OLD:
            return offerRetry("SID_ERROR_VERSION_TOO_OLD");
        case Errors::USER_BANNED:
            return offerRetry("SID_ERROR_USER_BANNED");
        default:
            return offerRetry(Loca::translate("SID_GUEST_SERVER_ERROR", {request.errorCode()}));
    }
}

void AutoLogin::onSessionResumed(NetRequest& request) {
    const Value& user = request.data()["user"];
    const Value& player = request.data()["player"];
    if (user["token"].textView().empty()) { // Taking this answer would wipe the only key to the account.
        // The failure handler goes by the request's error, so the answer is rejected before it is
        // handed on.
        request.rejectAnswer();
        onSessionFailed(request);
        return;
    }
    profile().setSessionToken(user["token"].toText());
    profile().applyData(player);
    // Two ids are kept apart here: the player's on this server, and below, for a completed
    // registration, the account's.
    profile().setId(user["playerId"].toInt());
    TrackingManager::instance().trackEvent("account", "login", "anon", 1);
    profile().setUserName(player["name"].toText());
    // The client was ended in the middle of a registration, which the server has completed.
    if (user["isRegistered"] == true && user["id"].toInt() > 0) {
        profile().setUserLoginName(user["name"].toText());
        profile().setAccountId(user["id"].toInt());
        profile().setRegistered(true);
    }
    profile().replaceGuest();
    gameModes().loadGame();
}

// An expired or invalid token is replaced by a fresh sign-in. Any other failure starts a new
// player, who must not count as registered.
void AutoLogin::onStoredSocialToken(NetRequest& request) {
    if (request.succeeded()) {
        openServerList();
    } else if (request.error() == Errors::INVALID_FB_TOKEN) {
        loginSocially();
    } else {
        profile().setRegistered(false);
        startAsNewPlayer();
    }
}

void AutoLogin::loginSocially() {
    TinyFB::instance().login({this, &AutoLogin::onSocialSignIn});
}

// No token means that the sign-in gave nothing to log in with; the player is then sent to the
// social page.
void AutoLogin::onSocialSignIn() {
    if (const std::string& token = TinyFB::instance().token(); !token.empty()) {
        profile().loginWithFacebook(token, {this, &AutoLogin::onFreshSocialToken});
    } else {
        Utils::openURL(deployment().socialPageUrl);
    }
}

void AutoLogin::onFreshSocialToken(NetRequest& request) {
    request.succeeded() ? openServerList() : startAsNewPlayer();
}

void AutoLogin::loginAsStored() {
    mStoredLogin = profile().login(profile().loginUserName(), profile().password(), {this, &AutoLogin::onStoredLogin});
    registerXEventListener(mStoredLogin, NetRequest::SLOW_CALL, &AutoLogin::onSlowLogin);
}

void AutoLogin::onSlowLogin() {
    // Released before the popup is shown, so that one slow request opens no second popup.
    releaseXEventListener(mStoredLogin, NetRequest::SLOW_CALL, &AutoLogin::onSlowLogin);
    StartFlow::show(make<ConnectionPopup>(mStoredLogin));
}

void AutoLogin::onStoredLogin(NetRequest& request) {
    request.succeeded() ? openServerList() : openLogin(request);
}

void AutoLogin::openServerList() {
    StartFlow::show(make<ServerList>());
}

void AutoLogin::openLogin(const NetRequest& failed) {
    StartFlow::show(make<Login>());
    // A refusal is the normal way to the login screen, and needs no message.
    if (failed.error() == Errors::SERVICE_NOT_FOUND) {
        Notices::requestFailed(failed);
    }
}

// A guest has no password: the login screen alone would offer nothing but a new game in place of theirs.
void AutoLogin::offerRetry(std::string_view reason) {
    const auto screen = make<Login>();
    StartFlow::show(screen);
    // The login screen is held weakly: if it has gone by the time the player confirms, nothing
    // happens. Otherwise the secrets are read again and the sequence starts from the beginning,
    // including the wait for the keyring.
    const auto retry = [this, login = Weak<Login>(screen)] {
        if (login) {
            login->close();
            Storage::instance().secrets().readAgain();
            start();
        }
    };
    StartFlow::show(PopUp::createOkPopUp("SID_ERROR", reason, PopUp::whenConfirmed({this, retry}), Notices::INFO_ICON));
}

// The old session and id are dropped first, so that the new game does not begin under them.
void AutoLogin::startAsNewPlayer() {
    profile().setSessionToken({});
    profile().setId(0);
    StartFlow::show(make<NewServer>());
}

} // namespace quellan
