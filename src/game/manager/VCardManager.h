#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string_view>
#include <vector>

#include "game/manager/VCardPlayerData.h"
#include "system/basic/Singleton.h"
#include "system/clock/IClockObject.h"

namespace quellan {

/// Caches the cards of players and the infos of guilds. What is missing is gathered for a moment and fetched in one
/// request of each kind; whoever got nothing listens for the update event with their id, and asks again.
class VCardManager : public XEventDispatcher, public IClockObject, public Singleton<VCardManager> {
public:
    /// The data of both is the id.
    static constexpr EventType PLAYER_UPDATE = "VCardPlayerUpdate";
    static constexpr EventType GUILD_UPDATE = "VCardGuildUpdate";

    using GuildCallback = Callback<const Value&>;

    /// Null until the card has arrived. A newer answer replaces the card, so keep a `Ref` or ask again.
    VCardPlayerData* getPlayerData(int playerId);
    /// Fetches these cards, also those that are cached.
    void requestPlayerData(const std::vector<int>& ids);
    /// The next ask fetches the card again.
    void releasePlayer(int playerId) { mPlayers.erase(playerId); }

    /// The guild's `id`, `name` and `emblem`; absent until it has arrived. The callback runs as soon as it is there,
    /// which may be at once. Ids below 1 stand for no guild and are never answered.
    Value getGuildData(int guildId, const GuildCallback& onInfo = {});
    void requestGuildData(const std::vector<int>& ids, const GuildCallback& onInfo = {});
    void releaseGuild(int guildId) { mGuilds.erase(guildId); }
    /// Takes what an answer has told of a guild. What was known before is shown until then.
    void setGuildData(const Value& info);

    /// Whether the player is in the global chat channel.
    bool isPlayerOnline(int playerId) const;
    /// Calls back with 0 for an unknown name and on failure.
    void getPlayerIdByName(std::string_view name, const Callback<int>& onId);

    void update() override;

protected:
    void setUp() override;

private:
    void sendPlayerBatch();
    void onPlayers(NetRequest& request);
    void sendGuildBatch();

    /// An empty link stands for a card that has been asked for.
    std::map<int, Ref<VCardPlayerData>> mPlayers;
    /// Their cards could not be refreshed, so the next ask tries again.
    std::set<int> mOutdatedPlayers;
    std::vector<int> mPlayerQueue;
    int mOpenPlayerBatches = 0;

    std::map<int, Value> mGuilds;
    std::vector<int> mGuildQueue;
    std::map<int, std::vector<GuildCallback>> mGuildCallbacks;

    std::int64_t mLastCheck = 0;
};

} // namespace quellan
