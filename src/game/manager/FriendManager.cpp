#include "game/manager/FriendManager.h"

#include <string_view>

#include "game/Notices.h"
#include "game/chat/ChatManager.h"
#include "system/locale/Loca.h"
#include "system/network/CopyKeeper.h"
#include "system/network/NetRequest.h"

namespace quellan {
namespace {

constexpr std::string_view ADD_ICON = "bt_round_white_guildadd";
constexpr std::string_view REMOVE_ICON = "bt_round_white_unfriend";
constexpr std::string_view PRESENCE_ICON = "bt_round_white_guild";

} // namespace

void FriendManager::init() {
    CopyKeeper::instance().keep(Copies::FRIENDS, {this, &FriendManager::updateData});
    CopyKeeper::instance().catchUp(Copies::FRIENDS);
    ChatChannel& global = ChatManager::instance().globalChannel();
    registerXEventListener(global, ChatChannel::CHAT_USER_ONLINE, &FriendManager::onPresence);
    registerXEventListener(global, ChatChannel::CHAT_USER_OFFLINE, &FriendManager::onPresence);
}

void FriendManager::onPresence(ChatUserEvent& event) const {
    if (isFriend(event.user.id)) {
        const bool online = event.type == ChatChannel::CHAT_USER_ONLINE;
        Notices::toast(Loca::translate(online ? "SID_SI_FRIEND_ONLINE" : "SID_SI_FRIEND_OFFLINE", {event.user.name}),
                       PRESENCE_ICON);
    }
}

void FriendManager::updateData() {
    call("friends/list", {}, &FriendManager::onList, &FriendManager::onList);
}

void FriendManager::onList(NetRequest& request) {
    if (const Value& list = request.data()["friends"]; request.succeeded() && list.isArray()) {
        applyData(list);
    } else {
        // The table stays, but whoever waits for the list is told that nothing more is coming.
        dispatchSimpleXEvent(EVENT_FRIENDLIST_UPDATE);
    }
}

void FriendManager::applyData(const Value& list) {
    mRelations.clear();
    for (const Value& entry : list.items()) {
        if (entry["onServer"].truthy()) {
            mRelations[entry["playerId"].toInt()] = FriendStatus{entry["status"].toInt()};
        }
    }
    dispatchSimpleXEvent(EVENT_FRIENDLIST_UPDATE);
}

void FriendManager::invitePlayer(int playerId, IRequestHandler* handler) {
    const auto onInvited = [this, playerId] {
        changeRelation(playerId, FriendStatus::REQUESTED, "SID_SI_FRIEND_INVITE", ADD_ICON);
    };
    call("friends/request", {{"playerId", playerId}}, onInvited, Notices::failureToast(), {}, handler);
}

void FriendManager::removePlayer(int playerId, IRequestHandler* handler) {
    const auto onRemoved = [this, playerId] {
        changeRelation(playerId, FriendStatus::REMOVED, "SID_SI_FRIEND_REMOVED", REMOVE_ICON);
    };
    call("friends/unfriend", {{"playerId", playerId}}, onRemoved, Notices::failureToast(), {}, handler);
}

void FriendManager::confirm(int playerId, IRequestHandler* handler) {
    const auto onAnswer = [this, playerId](NetRequest& request) {
        if (request.hasData()) {
            changeRelation(playerId, FriendStatus::CONFIRMED, "SID_SI_FRIEND_REQUEST_CONFIRMED", ADD_ICON);
        }
    };
    call("friends/confirm", {{"playerId", playerId}}, onAnswer, Notices::failureToast(), {}, handler);
}

void FriendManager::changeRelation(int playerId, FriendStatus state, std::string_view toast, std::string_view icon) {
    Notices::toast(toast, icon);
    mRelations[playerId] = state;
    dispatchSimpleXEvent(EVENT_FRIENDLIST_UPDATE);
}

FriendStatus FriendManager::getFriendState(int playerId) const {
    const auto found = mRelations.find(playerId);
    return found == mRelations.end() ? NO_RELATION : found->second;
}

} // namespace quellan
