#pragma once

#include <cstddef>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "enums/GuildRank.h"
#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

class ChatChannel;
struct ChatUserEvent;

struct GuildMember {
    int id = 0;
    GuildRank rank{};
    double score = 0;
    double collected = 0;

    static std::vector<GuildMember> readList(const Value& records);
    Value record() const { return {{"id", id}, {"rank", rank}, {"score", score}, {"collected", collected}}; }
};

/// The player's own guild and its chat channel, and the requests that change them.
class GuildManager : public XEventDispatcher, public Singleton<GuildManager> {
public:
    /// The guild's data or the player's rank has changed.
    static constexpr EventType EVENT_GUILD_UPDATE = "GuildManager::updateEvent";
    /// A record has brought a new name, as the first one does.
    static constexpr EventType EVENT_JOIN_GUILD = "joinGuildEvent";
    /// Only after `leave`; not when a player record says so.
    static constexpr EventType EVENT_LEAVE_GUILD = "leaveGuildEvent";

    /// Takes the guild and the rank of a player record, and follows any change.
    void init(int guildId, GuildRank rank);
    /// Opens the guild's channel, once there is a guild and the chat is ready.
    void initChat();
    void updateData();
    /// Takes a guild record whole, but for the player's rank.
    void applyData(const Value& record);
    /// Does so with an answer, unless the player has left that guild since.
    void onRecord(NetRequest& request);

    /// -1 until the first player record, 0 without a guild.
    int guildId() const { return mGuildId; }
    bool hasGuild() const { return mGuildId > 0; }
    GuildRank rank() const { return mRank; }
    bool isMaster() const { return mRank == GuildRank::CHAIR; }
    bool isOfficer() const { return mRank == GuildRank::DEPUTY; }
    bool isLeader() const { return isMaster() || isOfficer(); }

    /// A text key while there is no guild.
    const std::string& name() const { return mName; }
    /// The name, a dash until it is known, or the words for having no guild.
    std::string displayName() const;
    const std::string& desc() const { return mDesc; }
    const std::string& motto() const { return mMotto; }
    const Value& emblem() const { return mEmblem; }
    int level() const { return mLevel; }
    std::span<const GuildMember> members() const { return mMembers ? *mMembers : std::span<const GuildMember>(); }
    /// 0 until the members are known.
    int freePlaces() const;
    /// The ids of the players who have paid towards the next level.
    const std::vector<int>& donations() const { return mDonations; }
    /// How many donations lead to the next level, and what each of them costs.
    double donationsNeeded() const;
    double donationPrice() const;
    ChatChannel* chatChannel() const { return mChatChannel; }

    /// So many members out of the most that a guild may have: "12 / 15".
    static std::string occupancyText(std::size_t memberCount);
    /// What one entry of a guild level's bonuses gives, translated.
    static std::string getBonusText(const Value& bonus);

    // Requests (GuildManagerRequests.cpp).
    void donate(IRequestHandler* handler = nullptr);
    void leave();
    void promote(int playerId, IRequestHandler* handler = nullptr);
    /// A plain member is put out of the guild.
    void demote(int playerId, IRequestHandler* handler = nullptr);
    void invitePlayer(int playerId, IRequestHandler* handler = nullptr);
    void acceptInvitation(int guildId, IRequestHandler* handler = nullptr);
    void apply(int guildId, IRequestHandler* handler = nullptr);
    /// The callback runs after success and after failure.
    void acceptPlayer(int playerId, const RequestCallback& onAnswer = {}, IRequestHandler* handler = nullptr);
    void saveMOTD(std::string_view motto);

private:
    static constexpr std::string_view NO_GUILD = "SID_NO_GUILD";
    static constexpr GuildRank NO_RANK{-1};

    /// The next record then counts as joining, even when it is the same guild again.
    void forgetGuild();
    void onUnreadChange();
    void onMemberPresence(ChatUserEvent& event);
    void onLeft();

    int mGuildId = -1;
    GuildRank mRank = NO_RANK;
    int mLevel = -1;
    std::string mName{NO_GUILD};
    std::string mDesc;
    std::string mMotto;
    Value mEmblem;
    std::optional<std::vector<GuildMember>> mMembers;
    std::vector<int> mDonations;
    Weak<ChatChannel> mChatChannel;
};

} // namespace quellan
