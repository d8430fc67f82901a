#include "game/profile/ProfileManager.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <string_view>
#include <utility>

#include "game/guild/GuildManager.h"
#include "game/habitat/HabitatManager.h"
#include "game/manager/ContainerManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/profile/BonusManager.h"
#include "system/browsergame/LocalRecord.h"
#include "system/network/CopyKeeper.h"
#include "system/network/ServerManager.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

// Members of the local record.
constexpr std::string_view RESOURCES = "resources";
constexpr std::string_view PLAY_TIME = "lifetimePlayTime";

} // namespace

void ProfileManager::setUp() {
    AuthenticationManager::setUp();
    CopyKeeper::instance().keep(Copies::PLAYER | Copies::GUILD, {this, [this] { updateData(); }});
    mState.resources.fromObject(data()[RESOURCES]);
    if (!data()[RESOURCES].isArray()) {
        LocalRecord::instance().set(RESOURCES, Value::array());
    }
}

void ProfileManager::createInitialSettings() {
    initProfileSetting(ProfileSettings::CHAT_NOTIFICATION, true);
    initProfileSetting(ProfileSettings::NO_MTX_POPUP, false);
    initProfileSetting(ProfileSettings::SHOW_TRANSPORTER_LIST, true);
    initProfileSetting(ProfileSettings::TRANSPORTER_LIST_SORT_IDX, 0);
    initProfileSetting(ProfileSettings::CONTAINER_LIST_SORT_IDX, 0);
    initProfileSetting(ProfileSettings::SEASON_EVENT, true);
    initProfileSetting(ProfileSettings::SHOW_WELCOME, true);
}

void ProfileManager::createInitialLocalSettings() {
    initLocalSetting(LocalSettings::DOF, false);
    initLocalSetting(LocalSettings::WEATHER, false);
    initLocalSetting(LocalSettings::GROUNDDETAIL, false);
    initLocalSetting(LocalSettings::SOUND_VOLUME, LocalSettings::DEFAULT_VOLUME);
    initLocalSetting(LocalSettings::MUSIC_VOLUME, LocalSettings::DEFAULT_VOLUME);
    initLocalSetting(LocalSettings::ENABLE_TACTIC_MODE, false);
    initLocalSetting(LocalSettings::DELIVERY_ANIMATION, true);
    initLocalSetting(LocalSettings::MOBILE_GYRO, true);
}

void ProfileManager::init(const Callback<>& onDone) {
    LocalRecord::instance().set("sessionCount", getNumSessions() + 1);
    AuthenticationManager::init(onDone);
}

void ProfileManager::logout() {
    AuthenticationManager::logout();
    mState = {};
}

void ProfileManager::applyData(const Value& record) {
    // An empty record is none, and one without an id is still this player's.
    if (record.members().empty()) {
        return;
    }
    setId(record["id"].toInt(id()));
    mState.noobFactor = record["noobProtectionFactor"].toNumber(0);
    mState.recordTime = Utils::timer();
    mState.slots = InventoryManager::readSlots(record["equipped"]);
    mState.homeColonyId = record["homeColony"].toInt();

    GuildManager::instance().init(record["guildId"].toInt(), GuildRank{record["guildRank"].toInt()});
    BonusManager::instance().applyData(record);
    InventoryManager::instance().applyRecord(record);
    applyResources(record["resources"]);
    HabitatManager::instance().applyData(id(), record["buildings"]);
    ContainerManager::instance().applyData(record["containers"]);

    mState.locations = record["locations"].toInts();
    mState.plusAccountSeconds = record["plusAccount"].toInt();
    applySettings(record["clientSettings"]);
    applySoundVolumes();
    dispatchSimpleXEvent(UPDATE_EVENT);
}

void ProfileManager::applyResources(const Value& resources) {
    for (const Value& entry : resources.items()) {
        if (const double amount = entry["value"].toNumber(NOT_A_NUMBER); !std::isnan(amount)) {
            setResource(PlayerResourceType{entry["id"].toInt()}, amount);
        }
    }
}

void ProfileManager::hearResources(const Value& resources) {
    for (const Value& entry : resources.items()) {
        mToldAt[PlayerResourceType{entry["id"].toInt()}] = ServerManager::instance().lastRequestId();
    }
    applyResources(resources);
}

void ProfileManager::setResource(PlayerResourceType type, double amount) {
    const double before = mState.resources.has(type) ? getResource(type) : NOT_A_NUMBER;
    if (amount != before) {
        mState.resources.setResource(type, amount);
        rememberResources();
        dispatchXEvent(ResourceEvent(RESOURCE_UPDATE_EVENT, type, amount, amount - before));
    }
}

/// The record's list is indexed by type, so only the known types go there.
void ProfileManager::rememberResources() {
    std::vector<Value>& list = LocalRecord::instance().edit(RESOURCES).editItems();
    for (const auto& [type, amount] : mState.resources.getResources()) {
        if (!enumName(type).empty()) {
            const auto index = static_cast<std::size_t>(type);
            list.resize(std::max(list.size(), index + 1), nullptr);
            list[index] = amount;
        }
    }
}

void ProfileManager::tell() {
    dispatchXEvent(ResourceEvent(RESOURCE_UPDATE_EVENT, PlayerResourceType::MTX, mtx(), 0));
}

int ProfileManager::plusAccoutDuration() const {
    return toInt(mState.plusAccountSeconds - Utils::secondsSince(mState.recordTime));
}

void ProfileManager::setHomeColonyId(int id) {
    if (std::exchange(mState.homeColonyId, id) != id) {
        dispatchSimpleXEvent(HOME_COLONY_CHANGE);
    }
}

void ProfileManager::start() {
    mState.playTimeStart = Utils::timer();
}

void ProfileManager::stop() {
    LocalRecord::instance().set(PLAY_TIME, data()[PLAY_TIME].toNumber(0) + Utils::secondsSince(mState.playTimeStart));
    start();
}

std::uint32_t ProfileManager::lifetimePlayTime() const {
    return data()[PLAY_TIME].toUint();
}

} // namespace quellan
