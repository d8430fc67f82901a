/*
 * Keeps channels in a map by name and routes each socket message to the channel it names.
 * getChannel opens channels on demand, whereas the socket handler opens one just for an invitation
 * and otherwise drops messages for names it can't find. init has to run before messages arrive,
 * because it registers the handler. The ignore list is read from the profile settings and written
 * back after each change.
 */
#include "game/chat/ChatManager.h"

#include <fmt/core.h>

#include <algorithm>
#include <string>
#include <string_view>

#include "game/chat/SocialDisplay.h"
#include "game/profile/ProfileManager.h"
#include "support/Hook.h"
#include "support/Numbered.h"
#include "system/debug/Console.h"
#include "system/network/WebsocketManager.h"

namespace quellan {

void ChatManager::setUp() {
    Console::setTagHexColor("CHAT", "00FF00");
}

void ChatManager::init() {
    // Later logins skip this block, so the handler isn't registered again and the ignore list in
    // memory is kept.
    if (!mInitialized) {
        registerXEventListener(WebsocketManager::instance(), WebsocketManager::MESSAGE,
                               &ChatManager::onWebSocketMessage);
        updateIgnoreList();
    }
    for (const auto& [name, channel] : mChannels) {
        channel->subscribe();
    }
    // Comes after the loop, so a global channel that is opened here isn't subscribed by it as
    // well.
    globalChannel();
    mInitialized = true;
}

ChatChannel* ChatManager::findChannel(std::string_view name) const {
    const auto found = mChannels.find(name);
    return found == mChannels.end() ? nullptr : found->second.get();
}

ChatChannel& ChatManager::getChannel(std::string_view name) {
    if (ChatChannel* open = findChannel(name)) {
        return *open;
    }
    const auto channel = make<ChatChannel>(std::string(name));
    // Stored before the event goes out, so a listener that asks for this name gets this channel
    // and doesn't open a second one.
    mChannels.emplace(name, channel);
    dispatchSimpleXEvent(NEW_CHANNEL, channel.get());
    return *channel;
}

void ChatManager::removeChannel(ChatChannel& channel) {
    // Compares the object as well as the name, so a newer channel under the same name stays. The
    // erase drops the map's reference before the event is sent: the caller has to keep the channel
    // alive.
    if (findChannel(channel.name()) == &channel) {
        mChannels.erase(channel.name());
    }
    dispatchSimpleXEvent(REMOVE_CHANNEL, &channel);
}

bool ChatManager::hasUnreadMessages() const {
    return std::ranges::any_of(mChannels, [](const auto& entry) { return entry.second->hasUnreadMessages(); });
}

std::string ChatManager::colonyChannelName() const {
    return numbered("colony_", ProfileManager::instance().homeColonyId());
}

ChatChannel& ChatManager::createPrivateChat(int ownId, int partnerId) {
    // The smaller id goes first, so both partners arrive at the same name: 42 and 7 give
    // "private_7_42" from either side.
    ChatChannel& channel =
        getChannel(fmt::format("private_{}_{}", std::min(ownId, partnerId), std::max(ownId, partnerId)));
    const auto inviteBoth = [&channel, ownId, partnerId] {
        channel.invite(ownId);
        channel.invite(partnerId);
    };
    channel.subscribe({&channel, inviteBoth});
    channel.invite(partnerId);
    Hook<SocialDisplay>::get().openChat(channel);
    return channel;
}

void ChatManager::onWebSocketMessage(XEvent& event) {
    const SocketEvent kind{event.data["ev"].toInt()};
    const Value& data = event.data["data"];
    const std::string_view name = data[data["chan"].truthy() ? "chan" : "ch"].textView();
    if (kind == SocketEvent::CHAT_CHANNEL_INVITATION && !name.empty()) {
        getChannel(name).subscribe();
        return;
    }
    ChatChannel* channel = findChannel(name);
    if (!channel) {
        return;
    }
    switch (kind) {
        case SocketEvent::CHAT_SUBSCRIBE:
            return channel->onSubscribe(data);
        case SocketEvent::CHAT_MESSAGE:
            return channel->addMessage(make<ChatMessage>(data));
        case SocketEvent::CHAT_JOIN_CHANNEL:
            return channel->addUser(data["player"]["name"].toText(), data["player"]["id"].toInt(), true);
        case SocketEvent::CHAT_LEAVE_CHANNEL:
            return channel->removeUser(data["player"]["id"].toInt());
        default:
            return;
    }
}

void ChatManager::updateIgnoreList() {
    const Value ids = ProfileManager::instance().getSetting(ProfileSettings::IGNORE_LIST);
    // An empty setting leaves the current list alone; any other replaces it.
    if (!ids.empty()) {
        mIgnoreList.clear();
        for (const Value& id : ids.values()) {
            mIgnoreList.insert(id.toInt());
        }
    }
}

void ChatManager::ignorePlayer(int playerId) {
    // Ignoring someone twice neither saves nor sends the event again.
    if (mIgnoreList.insert(playerId).second) {
        saveIgnoreList();
        dispatchSimpleXEvent(IGNORE_PLAYER);
    }
}

void ChatManager::unignorePlayer(int playerId) {
    if (mIgnoreList.erase(playerId) > 0) {
        saveIgnoreList();
    }
}

void ChatManager::saveIgnoreList() const {
    Value ids = Value::object();
    for (const int id : mIgnoreList) {
        ids.set(std::to_string(id), id);
    }
    ProfileManager::instance().setSetting(ProfileSettings::IGNORE_LIST, ids);
    ProfileManager::instance().saveSettings();
}

void ChatManager::sendObject(const Value& object) {
    // Without a socket the object is dropped silently.
    if (WebsocketManager* socket = WebsocketManager::existing()) {
        socket->sendUTF(object.toJson());
    }
}

void ChatManager::onDispose() {
    killArray(mChannels);
    XEventDispatcher::onDispose();
}

} // namespace quellan
