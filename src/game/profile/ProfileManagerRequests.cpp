// The ProfileManager's requests to the game server.

#include <string_view>

#include "game/Notices.h"
#include "game/plugins/InventoryManager.h"
#include "game/profile/ProfileManager.h"
#include "system/dwh/TrackingManager.h"
#include "system/network/NetRequest.h"

namespace quellan {

void ProfileManager::updateData(const Callback<>& onDone, const Callback<>& onFailed) {
    const auto onAnswer = [this, onDone](NetRequest& request) {
        if (request.hasData()) {
            applyAnswer(request);
        }
        onDone();
    };
    const auto onFailure = [onFailed] {
        InventoryManager::instance().miss();
        onFailed();
    };
    call("player", {}, onAnswer, onFailure);
}

void ProfileManager::applyAnswer(const NetRequest& request) {
    // Events have told of later balances.
    Value record = request.data();
    if (record["resources"].isArray()) {
        std::erase_if(record.edit("resources").editItems(), [&](const Value& entry) {
            const auto told = mToldAt.find(PlayerResourceType{entry["id"].toInt()});
            return told != mToldAt.end() && request.id() <= told->second;
        });
    }
    applyData(record);
}

void ProfileManager::updateRanking(const Callback<>& onDone) {
    const Value params = {{"level", 0}, {"from", 0}, {"to", 1}, {"friends", false}};
    call("scores/list", params, [this, onDone](NetRequest& request) {
        mState.rankingPos = request.data()["pos"].toInt(mState.rankingPos);
        onDone();
    });
}

Ref<NetRequest> ProfileManager::loginVesk(std::string_view token, bool useAccount, const RequestCallback& onDone) {
    const auto onEnd = [this, onDone](NetRequest& request) {
        if (const Value& answer = request.data(); requireToken(request, answer["user"]["token"])) {
            takeUser(answer["user"]);
            saveSession();
            applyData(answer["player"]);
            onLoggedIn();
        } else {
            onSessionFailed(request);
        }
        onDone(request);
    };
    return call("user/login", {{"token", token}, {"useAccount", useAccount}}, onEnd, onEnd);
}

void ProfileManager::registerVesk(std::string_view currentToken, std::string_view accountToken,
                                  const RequestCallback& onDone) {
    const auto onEnd = [this, onDone](NetRequest& request) {
        if (const Value& answer = request.data(); requireToken(request, answer["user"]["token"])) {
            applyData(answer["player"]);
            if (firstStart()) {
                TrackingManager::instance().trackEvent("account", "create", "register vesk");
            }
            setUserLoginName(answer["user"]["name"].toText());
            takeUser(answer["user"]);
            replaceGuest();
            onLoggedIn();
        } else {
            onSessionFailed(request);
        }
        onDone(request);
    };
    call("user/register", {{"currentToken", currentToken}, {"accountToken", accountToken}}, onEnd, onEnd);
}

void ProfileManager::takeUser(const Value& user) {
    setSessionToken(user["token"].toText());
    setUserName(user["name"].toText());
    setId(user["playerId"].toInt());
    setAccountId(user["id"].toInt());
    setFacebookID(user["fbId"].toText());
    setRegistered(user["isRegistered"].truthy());
}

void ProfileManager::onSessionFailed(const NetRequest& request) {
    // A server that cannot be reached says nothing about the password.
    if (request.error() != Errors::SERVICE_NOT_FOUND) {
        setPassword({});
    }
    writeLocalData();
}

void ProfileManager::useItem(int sourceSlot, int targetSlot) {
    const auto onUsed = [this](NetRequest& request) { onItemMoved(request, "SID_SI_PLAYER_ITEM_USED"); };
    call("player/item/equip", {{"fromSlot", sourceSlot}, {"targetSlot", targetSlot}}, onUsed, Notices::failureToast());
}

void ProfileManager::removeItem(int slot, IRequestHandler* button) {
    const auto onRemoved = [this](NetRequest& request) { onItemMoved(request, "SID_SI_PLAYER_ITEM_REMOVED"); };
    call("player/item/unequip", {{"fromSlot", slot}}, onRemoved, Notices::failureToast(), {}, button);
}

void ProfileManager::onItemMoved(const NetRequest& request, std::string_view toast) {
    Notices::toast(toast, "bt_round_transporter");
    if (request.hasData()) {
        applyAnswer(request);
    }
    dispatchSimpleXEvent(ITEM_CHANGE_EVENT);
}

} // namespace quellan
