#pragma once

#include <map>
#include <string_view>

#include "enums/FriendStatus.h"
#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

struct ChatUserEvent;

/// The player's relations to the other players of this game server.
class FriendManager : public XEventDispatcher, public Singleton<FriendManager> {
public:
    static constexpr EventType EVENT_FRIENDLIST_UPDATE = "GuildManager::updateEvent";
    static constexpr FriendStatus NO_RELATION{0};

    /// Fetches the list and begins to watch friends come and go. Called at each login of the event channel.
    void init();
    void updateData();
    /// Replaces the table.
    void applyData(const Value& list);

    void invitePlayer(int playerId, IRequestHandler* handler = nullptr);
    void removePlayer(int playerId, IRequestHandler* handler = nullptr);
    /// Accepts that player's request.
    void confirm(int playerId, IRequestHandler* handler = nullptr);

    FriendStatus getFriendState(int playerId) const;
    bool isFriend(int playerId) const { return getFriendState(playerId) == FriendStatus::CONFIRMED; }
    bool isFriendRequested(int playerId) const { return getFriendState(playerId) == FriendStatus::REQUESTED; }
    bool isFriendBlocked(int playerId) const { return getFriendState(playerId) == FriendStatus::BLOCKED; }
    const std::map<int, FriendStatus>& getFriends() const { return mRelations; }

private:
    void onPresence(ChatUserEvent& event) const;
    void onList(NetRequest& request);
    void changeRelation(int playerId, FriendStatus state, std::string_view toast, std::string_view icon);

    std::map<int, FriendStatus> mRelations;
};

} // namespace quellan
