#pragma once

#include <deque>
#include <map>
#include <string>
#include <string_view>
#include <utility>

#include "enums/SocketEvent.h"
#include "game/chat/ChatMessage.h"
#include "system/basic/SafeList.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

struct ChatUser {
    int id = 0;
    std::string name;
};

struct ChatUserEvent : XEvent {
    ChatUserEvent(EventType eventType, ChatUser who) : XEvent(eventType), user(std::move(who)) {}

    ChatUser user;
};

/// A panel that shows a channel. While one is attached, nothing counts as unread.
class IChatListener {
public:
    virtual ~IChatListener() = default;

    virtual void addChatMessage(ChatMessage& message) = 0;
    /// The history has been replaced.
    virtual void onSubscription() = 0;
};

/// One chat channel, with its history and the players in it. The `ChatManager` makes and owns it; it subscribes when
/// made and leaves when disposed.
class ChatChannel : public XEventDispatcher {
public:
    /// For each live message, and each of a new history. The subject is the `ChatMessage`.
    static constexpr EventType CHAT_RECEIVE_MESSAGE = "chatReceiveMessage";
    /// The data is the new count.
    static constexpr EventType CHAT_UNREAD_MESSAGE_CHANGE = "chatUnreadMessageChange";
    /// Both are `ChatUserEvent`s.
    static constexpr EventType CHAT_USER_ONLINE = "chatUserOnline";
    static constexpr EventType CHAT_USER_OFFLINE = "chatUserOffline";

    explicit ChatChannel(std::string name) : mChannelName(std::move(name)) {}

    const std::string& name() const { return mChannelName; }
    bool isPrivate() const { return mChannelName.starts_with("private"); }
    /// The other player of a private channel; 0 when the name does not say.
    int partnerId() const;

    /// Oldest first.
    const std::deque<Ref<ChatMessage>>& history() const { return mHistory; }
    const std::map<int, ChatUser>& users() const { return mPlayers; }
    bool isUserOnline(int playerId) const { return mPlayers.contains(playerId); }

    int unreadMessages() const { return mUnreadMessages; }
    bool hasUnreadMessages() const { return mUnreadMessages > 0; }
    void setUnreadMessages(int count);

    void addChatListener(Weak<IChatListener> panel);
    void removeChatListener(IChatListener* panel) { mPanels.remove(panel); }

    // To the server. Without a connection all of it is dropped.

    /// The callback replaces any earlier one, and runs with the next answer.
    void subscribe(Callback<> onSubscribed = {});
    /// False without a connection.
    bool send(std::string_view text, Value link = nullptr);
    void invite(int playerId);
    /// Takes a player off the channel for good, and leaves it.
    void unsubscribe(int playerId);
    void leave();

    // From the server.

    void onSubscribe(const Value& data);
    void addMessage(const Ref<ChatMessage>& message);
    void addUser(std::string_view name, int id, bool newPlayer = false);
    void removeUser(int id);

protected:
    void setUp() override { subscribe(); }
    void onDispose() override;

private:
    void sendEvent(SocketEvent event, const Value& members = {}) const;

    std::string mChannelName;
    int mUnreadMessages = 0;
    Callback<> mOnSubscribed;
    SafeList<Weak<IChatListener>> mPanels;
    std::deque<Ref<ChatMessage>> mHistory;
    std::map<int, ChatUser> mPlayers;
};

} // namespace quellan
