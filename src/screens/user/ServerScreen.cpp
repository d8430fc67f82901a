/*
 * Holds what the screens for choosing a server share: storing the chosen server, starting a game
 * on it and asking for the lists of servers and ranks. selectServer() has to come before a start,
 * as it sets the address of the game server. start() serves a player with a token and startAnon()
 * a guest; both accept an answer only if it brings a session, then take it over with
 * takeSession(), save it and load the game.
 */
#include "screens/user/ServerScreen.h"

#include <cstddef>
#include <string>
#include <string_view>
#include <utility>

#include "game/profile/ProfileManager.h"
#include "screens/user/StartFlow.h"
#include "system/UI/XButton.h"
#include "system/dwh/TrackingManager.h"
#include "system/network/NetRequest.h"
#include "system/network/ServerManager.h"
#include "system/utils/Globals.h"

namespace quellan {

namespace {

constexpr std::string_view HTTP = "http://";

std::string hostOf(std::string url) {
    if (const std::size_t scheme = url.find(HTTP); scheme != std::string::npos) {
        url.erase(scheme, HTTP.size());
    }
    return url;
}

/// An answer without a token would replace the stored session by none, so it becomes a failure.
bool bringsSession(NetRequest& request) {
    if (request.data()["user"]["token"].textView().empty()) {
        request.rejectAnswer();
    }
    return request.succeeded();
}

// Expects an answer that has passed bringsSession(), as the token is stored here unchecked. The
// shown name comes from "player", the login name and the id from "user".
void takeSession(const Value& answer, std::string_view trackedAction) {
    ProfileManager& profile = ProfileManager::instance();
    const Value& user = answer["user"];
    profile.applyData(answer["player"]);
    profile.setSessionToken(user["token"].toText());
    TrackingManager::instance().trackEvent("account", trackedAction, "start server");
    profile.setUserName(answer["player"]["name"].toText());
    profile.setUserLoginName(user["name"].toText());
    profile.setId(user["playerId"].toInt());
}

} // namespace

void ServerScreen::selectServer(const Value& server) {
    const std::string host = hostOf(server["url"].toText());
    Globals& globals = Globals::instance();
    globals.setValue("serverName", server["name"]);
    globals.setValue("socketAdress", "ws://" + host + "/ws");
    globals.setValue("serverID", server["id"]);
    ServerManager::instance().setGameServerURL(std::string(HTTP) + host);
    // The whole record is kept in the profile, beside the single values in the globals.
    ProfileManager::instance().setLastServerData(server);
}

void ServerScreen::start(int colonyId) {
    const Value params = {{"locationId", colonyId}, {"platform", "web"}, {"token", ProfileManager::instance().token()}};
    call("user/start/user", params, &ServerScreen::onStarted, &ServerScreen::onStartFailed, {}, findButton("uiBtOk"));
}

void ServerScreen::onStarted(NetRequest& request) {
    // Checked before anything is changed, so a rejected answer leaves screen and profile as they
    // were.
    if (!bringsSession(request)) {
        onStartFailed(request);
        return;
    }
    close();
    takeSession(request.data(), "login");
    ProfileManager::instance().setAccountId(request.data()["user"]["id"].toInt());
    // Saved only after the session and the account id have both been set.
    ProfileManager::instance().saveSession();
    gameModes().loadGame();
}

void ServerScreen::onStartFailed(NetRequest& request) {
    StartFlow::showError(*this, request);
}

// Passes on the values the game was launched with, so that the server can tell where the guest
// came from. "refId" is sent as a number, 0 if the launch named none.
void ServerScreen::startAnon(int colonyId) {
    const Globals& launch = Globals::instance();
    const Value params = {{"locationId", colonyId},
                          {"platform", "web"},
                          {"referrer", launch.getValue("referrer")},
                          {"partnerId", launch.getValue("partnerId")},
                          {"affiliateId", launch.getValue("aff_sub")},
                          {"transactionId", launch.getValue("transaction_ID")},
                          {"refId", launch.getValue("u").toNumber(0)}};
    call("user/start/anon", params, &ServerScreen::onGuestStarted, &ServerScreen::onGuestStartFailed, {},
         findButton("uiBtOk"));
}

void ServerScreen::onGuestStarted(NetRequest& request) {
    if (!bringsSession(request)) {
        onGuestStartFailed(request);
        return;
    }
    // Comes before takeSession(), which already tracks an event.
    TrackingManager::instance().init();
    ProfileManager::instance().setRegistered(false);
    takeSession(request.data(), "create");
    ProfileManager::instance().saveSession();
    gameModes().loadGame();
    close();
}

void ServerScreen::onGuestStartFailed(NetRequest& request) {
    // An outage leaves what is stored on the device as it was.
    if (request.error() != Errors::SERVICE_NOT_FOUND) {
        // After other errors the password is dropped on the device too, not just in memory.
        ProfileManager::instance().setPassword({});
        ProfileManager::instance().writeLocalData();
    }
    onStartFailed(request);
}

void ServerScreen::requestServers(const Callback<const Value&>& onServers) {
    // The callback is captured by value, because the answer arrives after this method has
    // returned. The servers come either under "servers" or as the answer itself.
    const auto onAnswer = [onServers](NetRequest& request) {
        onServers(request.data().has("servers") ? request.data()["servers"] : request.data());
    };
    kill(mListRequest); // Its answer could otherwise come late, and undo what the player has chosen by then.
    mListRequest = call("servers", {{"userId", ProfileManager::instance().id()}}, onAnswer, {}, {}, nullptr,
                        ServerManager::instance().masterServerUrl());
}

void ServerScreen::requestMetaRanking(int from, int to, Method<NetRequest&> onAnswer) {
    // The ranking goes by the account id, which onStarted() takes from the user's "id", whereas
    // the list of servers goes by the profile's id, which takeSession() takes from "playerId". The
    // two are not interchangeable.
    call("scores/list", {{"userId", ProfileManager::instance().accountId()}, {"from", from}, {"to", to}},
         std::move(onAnswer), {}, {}, nullptr, ServerManager::instance().masterServerUrl());
}

} // namespace quellan
