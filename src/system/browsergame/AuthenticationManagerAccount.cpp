// The AuthenticationManager's requests to the account server.

#include <string>
#include <string_view>
#include <utility>

#include "platform/crypto/Digest.h"
#include "platform/crypto/SystemRandom.h"
#include "support/Log.h"
#include "system/browsergame/AuthenticationManager.h"
#include "system/browsergame/PlayerManager.h"
#include "system/dwh/TrackingManager.h"
#include "system/network/ServerManager.h"
#include "system/social/TinyFB.h"
#include "system/utils/Globals.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

/// The account server's name for this game.
constexpr std::string_view GAME = "vesk";

void trackAccountStep(std::string_view action, std::string_view label) {
    TrackingManager::instance().trackEvent("account", action, label, 1);
}

/// Fails a success that says nothing, so that it cannot wipe the stored identity.
bool requireRegistration(NetRequest& request) {
    if (request.succeeded() && !(request.hasData() && request.data().isObject())) {
        request.rejectAnswer();
    }
    return request.succeeded();
}

Value gameCentreIdentity() {
    const PlayerManager& player = PlayerManager::instance();
    return {{"identifier", player.id()}, {"name", player.name()}, {"game", GAME}};
}

} // namespace

std::string anonymousPassword(double fraction) {
    constexpr int DIGITS = 6;
    constexpr double RANGE = 1'000'000;
    return Utils::ndigits(roundToInt(fraction * RANGE), DIGITS);
}

void AuthenticationManager::createUser(const RequestCallback& onDone) {
    logInfo("Create new user");
    const Globals& globals = Globals::instance();
    const Value params = {
        {"password", anonymousPassword(platform::randomFraction())},
        {"referrer", globals.getValue("referrer")},
        {"partnerId", globals.getValue("partnerId")},
        {"affiliateId", globals.getValue("aff_sub")},
        {"transactionId", globals.getValue("transaction_ID")},
        {"refId", globals.getValue("u").toNumber(0)},
    };
    callAccountServer("user/create", params, [this, onDone](NetRequest& request) {
        if (const Value& answer = request.data(); requireToken(request, answer["token"])) {
            setRegistered(false);
            trackAccountStep("create", "create");
            setUserLoginName(answer["name"].toText());
            setPassword(request.params()["password"].textView());
            setId(answer["_id"].toInt());
            setSessionToken(answer["token"].toText());
        }
        onDone(request);
    });
}

Ref<NetRequest> AuthenticationManager::login(std::string_view emailOrName, std::string_view password,
                                             const RequestCallback& onDone) {
    const Value params = {{"emailOrName", emailOrName}, {"password", platform::md5Hex(password)}, {"useAccount", true}};
    return callAccountServer("user/login", params, [this, onDone](NetRequest& request) {
        const Value& answer = request.data();
        if (!requireToken(request, answer["token"])) {
            return onDone(request);
        }
        trackAccountStep("login", "loginEmail");
        setUserName(answer["name"].toText());
        setUserLoginName(request.params()["emailOrName"].textView());
        setSessionToken(answer["token"].toText());
        setId(answer["_id"].toInt());
        setAccountId(answer["_id"].toInt());
        setFacebookID(answer["fbId"].toText());
        setFacebookToken({});
        setGameCenter(false);
        setRegistered(answer["isRegistered"].truthy());
        onLoggedIn();
        onDone(request);
        writeLocalData(); // last, to save what the callback stored too
    });
}

void AuthenticationManager::registerUser(std::string_view name, std::string_view email, std::string_view password,
                                         const RequestCallback& onDone) {
    const Value params = {
        {"email", email}, {"password", platform::md5Hex(password)}, {"username", name}, {"game", GAME}};
    callAccountServer("user/register", params, [this, onDone, password = std::string(password)](NetRequest& request) {
        const Value& answer = request.data();
        if (!requireToken(request, answer["token"])) {
            return onDone(request);
        }
        trackAccountStep("create", "registerEmail");
        setUserName(request.params()["username"].textView());
        setPassword(password);
        setUserLoginName(request.params()["email"].textView());
        setToken(answer["token"].toText());
        setId(answer["_id"].toInt());
        setFacebookID({});
        setFacebookToken({});
        setRegistered(true);
        setGameCenter(false);
        onLoggedIn();
        onDone(request);
        writeLocalData();
    });
}

Ref<NetRequest> AuthenticationManager::loginWithFacebook(std::string_view socialToken, const RequestCallback& onDone) {
    const Value params = {{"token", socialToken}, {"game", GAME}};
    return callAccountServer("user/facebook/login", params, [this, onDone](NetRequest& request) {
        if (const Value& answer = request.data(); requireToken(request, answer["token"])) {
            trackAccountStep("login", "loginFacebook");
            setUserName(answer["name"].toText());
            setUserLoginName({});
            setPassword({});
            setFacebookID(answer["fbId"].toText());
            setId(answer["_id"].toInt());
            setRegistered(answer["isRegistered"].truthy());
            setFacebookToken(answer["fbToken"].toText());
            setToken(answer["token"].toText());
            setGameCenter(false);
            writeLocalData();
            onLoggedIn();
        }
        onDone(request);
    });
}

void AuthenticationManager::registerWithFacebook(std::string_view socialToken, const RequestCallback& onDone) {
    const Value params = {{"token", socialToken}, {"game", GAME}};
    callAccountServer("user/facebook/register", params, [this, onDone](NetRequest& request) {
        if (requireRegistration(request)) {
            trackAccountStep("create", "registerFacebook");
            takeSocialRegistration(request.data());
        }
        onDone(request);
    });
}

void AuthenticationManager::loginWithGamecenter(const RequestCallback& onDone) {
    callAccountServer("user/gamecenter/login", gameCentreIdentity(), [this, onDone](NetRequest& request) {
        if (const Value& answer = request.data(); requireToken(request, answer["token"])) {
            trackAccountStep("login", "loginGamecenter");
            setUserName(answer["name"].toText());
            setFacebookID({});
            setRegistered(answer["isRegistered"].truthy());
            setId(answer["_id"].toInt());
            setSessionToken(answer["token"].toText());
            setFacebookToken({});
            setGameCenter(true);
            setPassword({});
            onLoggedIn();
        }
        onDone(request);
    });
}

void AuthenticationManager::registerWithGamecenter(const RequestCallback& onDone) {
    callAccountServer("user/gamecenter/register", gameCentreIdentity(), [this, onDone](NetRequest& request) {
        if (requireRegistration(request)) {
            trackAccountStep("create", "registerGamecenter");
            takeSocialRegistration(request.data());
            setGameCenter(true);
        }
        onDone(request);
    });
}

void AuthenticationManager::takeSocialRegistration(const Value& answer) {
    setUserName(TinyFB::instance().userName());
    setFacebookID(answer["fbId"].toText());
    setRegistered(answer["isRegistered"].truthy());
    setPassword({});
    setFacebookToken(answer["fbToken"].toText());
    TinyFB::instance().setToken(answer["fbToken"].toText());
}

bool AuthenticationManager::requireToken(NetRequest& request, const Value& token) {
    if (request.succeeded() && token.toText().empty()) {
        request.rejectAnswer();
    }
    return request.succeeded();
}

Ref<NetRequest> AuthenticationManager::callAccountServer(std::string_view path, Value params,
                                                         const Method<NetRequest&>& onEnd) {
    return call(path, std::move(params), onEnd, onEnd, {}, nullptr, ServerManager::instance().userServerURL());
}

} // namespace quellan
