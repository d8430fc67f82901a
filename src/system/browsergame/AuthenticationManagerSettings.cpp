// The AuthenticationManager's client settings and local settings.

#include "system/browsergame/AuthenticationManager.h"
#include "system/browsergame/LocalRecord.h"
#include "system/network/NetRequest.h"
#include "system/sound/SoundManager.h"

namespace quellan {
namespace {

constexpr std::string_view LOCAL = "local";

/// Values of different kinds are the same setting when they stand for the same number, as 0 and false do.
bool sameSetting(const Value& a, const Value& b) {
    if (!a.isSet() || !b.isSet()) {
        return a.isSet() == b.isSet();
    }
    return a.kind() == b.kind() ? a == b : a.toNumber() == b.toNumber();
}

} // namespace

Value AuthenticationManager::getSetting(std::string_view key, const Value& fallback) const {
    return mSettings.has(key) ? mSettings[key] : fallback;
}

void AuthenticationManager::setSetting(std::string_view key, Value value) {
    if (storeSetting(key, std::move(value))) {
        mChangedSettings.emplace(key);
    }
}

void AuthenticationManager::applySettings(const Value& settings) {
    for (const auto& [key, value] : settings.members()) {
        if (!mChangedSettings.contains(key)) {
            storeSetting(key, value);
        }
    }
}

/// False when it had that value already.
bool AuthenticationManager::storeSetting(std::string_view key, Value value) {
    if (sameSetting(mSettings[key], value)) {
        return false;
    }
    mSettings.set(key, std::move(value));
    dispatchSimpleXEvent(SETTING_CHANGED_EVENT, key);
    return true;
}

void AuthenticationManager::initProfileSetting(std::string_view key, Value value) {
    if (!mSettings.has(key)) {
        mSettings.set(key, std::move(value));
    }
}

void AuthenticationManager::saveSettings() {
    call("player/clientsettings", {{"settings", mSettings}}, [this](NetRequest& request) {
        std::erase_if(mChangedSettings, [&](const std::string& key) {
            return sameSetting(request.params()["settings"][key], mSettings[key]);
        });
    });
}

const Value& AuthenticationManager::local() const {
    return LocalRecord::instance().get(LOCAL);
}

Value AuthenticationManager::getLocalSetting(std::string_view key, const Value& fallback) const {
    return local().has(key) ? local()[key] : fallback;
}

void AuthenticationManager::setLocalSetting(std::string_view key, Value value) {
    if (!sameSetting(local()[key], value)) {
        LocalRecord::instance().edit(LOCAL).set(key, std::move(value));
        dispatchSimpleXEvent(LOCAL_SETTING_CHANGED_EVENT, key);
    }
}

void AuthenticationManager::initLocalSetting(std::string_view key, Value value) {
    if (!local().has(key)) {
        LocalRecord::instance().edit(LOCAL).set(key, std::move(value));
    }
}

void AuthenticationManager::applySoundVolumes() {
    const auto apply = [this](std::string_view key, std::string_view group) {
        SoundManager::instance().setSoundVolume(local()[key].toNumber(LocalSettings::DEFAULT_VOLUME) / 100, group);
    };
    apply(LocalSettings::SOUND_VOLUME, SoundManager::SOUND_GROUP_DEFAULT);
    apply(LocalSettings::MUSIC_VOLUME, SoundManager::SOUND_GROUP_MUSIC);
}

} // namespace quellan
