#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "game/chat/ChatChannel.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// Keeps the open chat channels, hands them what the event channel brings, and keeps the list of ignored players.
class ChatManager : public XEventDispatcher, public Singleton<ChatManager> {
public:
    /// The subject of both is the channel.
    static constexpr EventType NEW_CHANNEL = "ChatManager::newChannel";
    static constexpr EventType REMOVE_CHANNEL = "ChatManager::removeChannel";
    static constexpr EventType IGNORE_PLAYER = "ChatManager::ignore";

    static constexpr std::string_view CHANNEL_GLOBAL = "global";
    static constexpr std::string_view CHANNEL_GLOBAL_DE = "global_de-DE";

    using Channels = std::map<std::string, Ref<ChatChannel>, std::less<>>;

    /// Called after each login on the event channel: subscribes every channel anew.
    void init();
    bool initialized() const { return mInitialized; }

    /// Opens the channel unless it is open.
    ChatChannel& getChannel(std::string_view name);
    /// Null unless it is open.
    ChatChannel* findChannel(std::string_view name) const;
    /// Forgets the channel. To leave one, dispose it.
    void removeChannel(ChatChannel& channel);
    const Channels& channels() const { return mChannels; }
    bool hasUnreadMessages() const;

    ChatChannel& globalChannel() { return getChannel(CHANNEL_GLOBAL); }
    /// Of the player's home colony.
    std::string colonyChannelName() const;
    ChatChannel& colonyChannel() { return getChannel(colonyChannelName()); }
    /// Opens the channel of the player and a partner, and shows it.
    ChatChannel& createPrivateChat(int ownId, int partnerId);

    /// The list is a client setting. It hides messages on this side only.
    void ignorePlayer(int playerId);
    void unignorePlayer(int playerId);
    bool isIgnored(int playerId) const { return mIgnoreList.contains(playerId); }
    void updateIgnoreList();

    static void sendObject(const Value& object);

protected:
    void setUp() override;
    void onDispose() override;

private:
    void onWebSocketMessage(XEvent& event);
    void saveIgnoreList() const;

    bool mInitialized = false;
    Channels mChannels;
    std::set<int> mIgnoreList;
};

} // namespace quellan
