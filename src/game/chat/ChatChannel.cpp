#include "game/chat/ChatChannel.h"

#include <cstddef>
#include <string>
#include <string_view>
#include <utility>

#include "game/chat/ChatManager.h"
#include "game/manager/ServerEventManager.h"
#include "game/profile/ProfileManager.h"
#include "support/Numbers.h"
#include "support/Text.h"
#include "system/config/ConfigManager.h"

namespace quellan {

int ChatChannel::partnerId() const {
    const auto fields = split(mChannelName, "_");
    if (!isPrivate() || fields.size() < 3) {
        return 0;
    }
    const int first = toInt(parseNumber(fields[1]));
    return first == ProfileManager::instance().id() ? toInt(parseNumber(fields[2])) : first;
}

void ChatChannel::setUnreadMessages(int count) {
    if (std::exchange(mUnreadMessages, count) != count) {
        dispatchSimpleXEvent(CHAT_UNREAD_MESSAGE_CHANGE, count);
    }
}

void ChatChannel::addChatListener(Weak<IChatListener> panel) {
    setUnreadMessages(0);
    mPanels.add(panel);
}

void ChatChannel::sendEvent(SocketEvent event, const Value& members) const {
    Value data = {{"chan", mChannelName}};
    for (const auto& [key, value] : members.members()) {
        data.set(key, value);
    }
    ChatManager::sendObject({{"ev", event}, {"data", data}});
}

void ChatChannel::subscribe(Callback<> onSubscribed) {
    mOnSubscribed = std::move(onSubscribed);
    sendEvent(SocketEvent::CHAT_SUBSCRIBE);
}

bool ChatChannel::send(std::string_view text, Value link) {
    if (!ServerEventManager::instance().connected()) {
        return false;
    }
    // The partner may have taken themselves off the channel since the last message.
    if (const int partner = partnerId(); partner != 0) {
        invite(partner);
    }
    sendEvent(SocketEvent::CHAT_MESSAGE, {{"msg", text}, {"params", std::move(link)}});
    return true;
}

void ChatChannel::invite(int playerId) {
    sendEvent(SocketEvent::CHAT_ADD_SUBSCRIBER, {{"playerId", playerId}});
}

void ChatChannel::unsubscribe(int playerId) {
    sendEvent(SocketEvent::CHAT_REMOVE_SUBSCRIBER, {{"playerId", playerId}});
    leave();
}

void ChatChannel::leave() {
    sendEvent(SocketEvent::CHAT_LEAVE_CHANNEL);
}

void ChatChannel::onSubscribe(const Value& data) {
    std::exchange(mOnSubscribed, nullptr)();
    mHistory.clear();
    if (data["hasRead"] == false) {
        setUnreadMessages(1);
    }
    for (const Value& record : data["history"].items()) {
        mHistory.push_back(make<ChatMessage>(record));
    }
    mPlayers.clear(); // Some may have left while the connection was down.
    for (const Value& player : data["players"].items()) {
        addUser(player["name"].toText(), player["id"].toInt());
    }
    for (ChatMessage* message : std::deque(mHistory)) {
        dispatchSimpleXEvent(CHAT_RECEIVE_MESSAGE, message);
    }
    mPanels.forEach([](IChatListener& panel) { panel.onSubscription(); });
}

void ChatChannel::addMessage(const Ref<ChatMessage>& message) {
    bool shown = false;
    mPanels.forEach([&](IChatListener& panel) {
        panel.addChatMessage(*message);
        shown = true;
    });
    if (shown) {
        setUnreadMessages(0);
    } else if (!ChatManager::instance().isIgnored(message->playerId())) {
        setUnreadMessages(mUnreadMessages + 1);
    }
    dispatchSimpleXEvent(CHAT_RECEIVE_MESSAGE, message.get());

    const std::size_t limit = ConfigManager::settings()["chat"]["historyLength"].toUint();
    while (mHistory.size() > limit) {
        mHistory.pop_front();
    }
    mHistory.push_back(message);
}

void ChatChannel::addUser(std::string_view name, int id, bool newPlayer) {
    const auto [entry, added] = mPlayers.try_emplace(id, ChatUser{id, std::string(name)});
    if (added && newPlayer) {
        dispatchXEvent(ChatUserEvent(CHAT_USER_ONLINE, entry->second));
    }
}

void ChatChannel::removeUser(int id) {
    if (const auto found = mPlayers.find(id); found != mPlayers.end()) {
        dispatchXEvent(ChatUserEvent(CHAT_USER_OFFLINE, found->second));
        mPlayers.erase(id);
    }
}

void ChatChannel::onDispose() {
    leave();
    if (ChatManager* manager = ChatManager::existing()) {
        manager->removeChannel(*this);
    }
    mHistory.clear();
    mPanels.clear();
    XEventDispatcher::onDispose();
}

} // namespace quellan
