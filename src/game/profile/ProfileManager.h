#pragma once

#include <cstdint>
#include <map>
#include <string_view>
#include <vector>

#include "game/plugins/IItemReceiver.h"
#include "game/profile/ProfileSettings.h"
#include "game/profile/ResourceBundle.h"
#include "game/profile/ResourceEvent.h"
#include "system/basic/Singleton.h"
#include "system/browsergame/AuthenticationManager.h"

namespace quellan {

/// The player: the account, and all of their game state that is no world entity. It takes the game server's player
/// record and hands its sections on to the managers that own them.
class ProfileManager : public AuthenticationManager, public IItemReceiver, public Singleton<ProfileManager> {
public:
    /// A player record has been applied.
    static constexpr EventType UPDATE_EVENT = "ProfileManager::updateEvent";
    /// A `ResourceEvent`.
    static constexpr EventType RESOURCE_UPDATE_EVENT = "resourceUpdateEvent";
    /// Sent by the setter only, not for a player record.
    static constexpr EventType HOME_COLONY_CHANGE = "ProfileManager::homeColonyChange";
    /// A plugin has been equipped or taken off.
    static constexpr EventType ITEM_CHANGE_EVENT = "ProfileManager::itemChangeEvent";

    ProfileManager() : AuthenticationManager("Tavro V0.01") {}

    /// Counts a session.
    void init(const Callback<>& onDone = {}) override;
    void logout() override;

    /// Applies a player record whole: a missing member reads as zero or empty. Anything but an object is ignored.
    void applyData(const Value& record);

    // Requests to the game server (ProfileManagerRequests.cpp).

    /// These two call `onDone` only on success.
    void updateData(const Callback<>& onDone = {}, const Callback<>& onFailed = {});
    void updateRanking(const Callback<>& onDone = {});
    /// With an account's token, or with an anonymous player's game token. The callback gets the request either way.
    Ref<NetRequest> loginVesk(std::string_view token, bool useAccount, const RequestCallback& onDone = {});
    /// Links the anonymous player of the running session to an account.
    void registerVesk(std::string_view currentToken, std::string_view accountToken, const RequestCallback& onDone = {});
    void useItem(int sourceSlot, int targetSlot = 0) override;
    void removeItem(int slot = 0, IRequestHandler* button = nullptr) override;

    // Resources.

    double getResource(PlayerResourceType type) const { return mState.resources.getResource(type); }
    void setResource(PlayerResourceType type, double amount);
    void addResource(PlayerResourceType type, double amount) { setResource(type, getResource(type) + amount); }
    /// Takes a list of `id` and `value`.
    void applyResources(const Value& resources);
    /// Takes balances from an event. No answer to what was asked for earlier undoes them.
    void hearResources(const Value& resources);
    double money() const { return getResource(PlayerResourceType::MONEY); }
    double mtx() const { return getResource(PlayerResourceType::MTX); }
    double research() const { return getResource(PlayerResourceType::RESEARCH); }
    double points() const { return getResource(PlayerResourceType::POINTS); }
    double lotteryTickets() const { return getResource(PlayerResourceType::LOTTERY_TICKETS); }
    /// Reports the premium currency without a change.
    void tell();

    /// Seconds of plus account left, counted down since the last record.
    int plusAccoutDuration() const;
    bool plusAccout() const { return plusAccoutDuration() > 0; }

    /// The newcomer protection.
    double noobFactor() const { return mState.noobFactor; }
    bool isNoob() const { return mState.noobFactor > 0; }

    int homeColonyId() const { return mState.homeColonyId; }
    void setHomeColonyId(int id);
    /// The ids of the locations that the player holds.
    const std::vector<int>& locations() const { return mState.locations; }
    const std::vector<int>& slots() const override { return mState.slots; }
    int rankingPos() const { return mState.rankingPos; }

    /// The play-time clock. `stop` adds the time since the last `start` or `stop` to the total.
    void start();
    void stop();
    /// In seconds.
    std::uint32_t lifetimePlayTime() const;

protected:
    void setUp() override;
    void createInitialSettings() override;
    void createInitialLocalSettings() override;

private:
    /// What a logout forgets.
    struct State {
        ResourceBundle resources;
        std::vector<int> slots;
        std::vector<int> locations;
        int homeColonyId = 0;
        int rankingPos = 1;
        double noobFactor = 0;
        int plusAccountSeconds = 0;
        std::int64_t recordTime = 0;
        std::int64_t playTimeStart = 0;
    };

    void rememberResources();
    void takeUser(const Value& user);
    void onSessionFailed(const NetRequest& request);
    void applyAnswer(const NetRequest& request);
    void onItemMoved(const NetRequest& request, std::string_view toast);

    State mState;
    /// For each balance, the last request that had been made when an event told of it.
    std::map<PlayerResourceType, int> mToldAt;
};

} // namespace quellan
