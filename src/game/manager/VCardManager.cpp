#include "game/manager/VCardManager.h"

#include <string_view>
#include <utility>

#include "game/chat/ChatManager.h"
#include "system/clock/ClockManager.h"
#include "system/network/ServerManager.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr std::uint32_t BATCH_INTERVAL_MS = 300;

} // namespace

void VCardManager::setUp() {
    ClockManager::instance().addClockObject(this);
}

void VCardManager::update() {
    if (Utils::timer() - mLastCheck <= BATCH_INTERVAL_MS) {
        return;
    }
    mLastCheck = Utils::timer();
    if (!mPlayerQueue.empty()) {
        sendPlayerBatch();
    }
    if (!mGuildQueue.empty()) {
        sendGuildBatch();
    }
}

VCardPlayerData* VCardManager::getPlayerData(int playerId) {
    const auto entry = mPlayers.find(playerId);
    if (entry != mPlayers.end() && (entry->second || mOpenPlayerBatches > 0)) {
        if (entry->second && mOutdatedPlayers.erase(playerId) > 0) {
            requestPlayerData({playerId});
        }
        return entry->second;
    }
    mPlayerQueue.push_back(playerId);
    return nullptr;
}

void VCardManager::requestPlayerData(const std::vector<int>& ids) {
    mPlayerQueue.insert(mPlayerQueue.end(), ids.begin(), ids.end());
}

void VCardManager::sendPlayerBatch() {
    const std::vector<int> ids = std::exchange(mPlayerQueue, {});
    for (int id : ids) {
        mPlayers.try_emplace(id); // A card that is there stays until the new one has arrived.
    }
    ++mOpenPlayerBatches;
    call("player/short", {{"ids", Value::arrayOf(ids)}}, &VCardManager::onPlayers, &VCardManager::onPlayers);
}

void VCardManager::onPlayers(NetRequest& request) {
    --mOpenPlayerBatches;
    if (!request.succeeded()) {
        const std::vector<int> ids = request.params()["ids"].toInts();
        mOutdatedPlayers.insert(ids.begin(), ids.end());
        return;
    }
    for (const Value& entry : request.data().items()) {
        if (entry.isObject()) {
            const auto card = make<VCardPlayerData>(entry);
            mPlayers[card->id()] = card;
            dispatchSimpleXEvent(PLAYER_UPDATE, card->id());
        }
    }
}

Value VCardManager::getGuildData(int guildId, const GuildCallback& onInfo) {
    if (guildId <= 0) {
        return {};
    }
    const auto entry = mGuilds.find(guildId);
    if (entry == mGuilds.end()) {
        requestGuildData({guildId}, onInfo);
        return {};
    }
    Value info = entry->second;
    onInfo(info);
    return info;
}

void VCardManager::requestGuildData(const std::vector<int>& ids, const GuildCallback& onInfo) {
    for (int id : ids) {
        mGuildQueue.push_back(id);
        if (onInfo) {
            mGuildCallbacks[id].push_back(onInfo);
        }
    }
}

void VCardManager::sendGuildBatch() {
    const std::vector<int> ids = std::exchange(mGuildQueue, {});
    call("guild/infos", {{"ids", Value::arrayOf(ids)}}, [this](NetRequest& request) {
        for (const Value& info : request.data().items()) {
            setGuildData(info);
        }
    });
}

void VCardManager::setGuildData(const Value& info) {
    if (!info.isObject()) {
        return;
    }
    const int id = info["id"].toInt();
    mGuilds[id] = info;
    dispatchSimpleXEvent(GUILD_UPDATE, id);
    if (const auto waiting = mGuildCallbacks.extract(id)) {
        for (const GuildCallback& onInfo : waiting.mapped()) {
            onInfo(info);
        }
    }
}

bool VCardManager::isPlayerOnline(int playerId) const {
    const ChatChannel* global = ChatManager::instance().findChannel(ChatManager::CHANNEL_GLOBAL);
    return global && global->isUserOnline(playerId);
}

void VCardManager::getPlayerIdByName(std::string_view name, const Callback<int>& onId) {
    const auto onEnd = RequestCallback::unowned(
        [onId](NetRequest& request) { onId(request.succeeded() ? request.data().toInt() : 0); });
    ServerManager::instance().call("player/byname", {{"name", name}}, onEnd, onEnd);
}

} // namespace quellan
