/*
 * Looks up sounds by identifier, plays them, and spreads volume, mute and pause to them. On each
 * clock update the sounds check their channels, which is how finished ones are cleared away.
 * Volume and mute are kept by group, and the empty group name holds the mute flag of the whole
 * application. A group gets its entry at the first write; until then it reads as volume 0 and not
 * muted.
 */
#include "system/sound/SoundManager.h"

#include <string_view>
#include <utility>

#include "platform/audio/Mixer.h"
#include "system/clock/ClockManager.h"
#include "system/sound/EmbeddedSoundData.h"
#include "system/sound/StreamSoundData.h"

namespace quellan {
namespace {

constexpr double DEVICE_CHECK_MS = 5000;

} // namespace

void SoundManager::setUp() {
    XEventDispatcher::setUp();
    mMixer = std::make_shared<platform::Mixer>();
    registerXEventListener(ClockManager::instance(), ClockManager::UPDATE_EVENT, &SoundManager::onFrame);
    renewDevice();
}

/// The sound server may be started anew, and a headset plugged in.
void SoundManager::renewDevice() {
    mMixer->renewDevice();
    // Each run books the next one, so the check goes on every 5 seconds from `setUp` onwards.
    addDelay(DEVICE_CHECK_MS, &SoundManager::renewDevice);
}

void SoundManager::onFrame() {
    for (const auto& [id, sound] : mSounds) {
        sound->checkChannels();
    }
}

SoundData* SoundManager::createEmbeddedSound(std::string_view embeddedFile, std::string_view id) {
    SoundData* known = getSoundData(id);
    return known ? known : add(make<EmbeddedSoundData>(embeddedFile, id));
}

SoundData* SoundManager::createStreamSound(std::string_view path, std::string_view id, std::string_view group) {
    SoundData* known = getSoundData(id);
    return known ? known : add(make<StreamSoundData>(path, id, group));
}

SoundData* SoundManager::add(const Ref<SoundData>& sound) {
    // `setMuted` reaches only the sounds already in the map, so a new one takes over the present
    // flags here.
    applyMute(*sound);
    return mSounds[sound->id()] = registerObject(sound);
}

SoundData* SoundManager::getSoundData(std::string_view id) const {
    const auto found = mSounds.find(id);
    return found != mSounds.end() ? found->second.get() : nullptr;
}

ChannelData* SoundManager::playSound(std::string_view id, int loops) {
    SoundData* sound = getSoundData(id);
    return sound && !mPaused ? sound->play(loops) : nullptr;
}

void SoundManager::setSoundVolume(double volume, std::string_view group) {
    // The new value is stored while the old one is compared. A new group starts at 0, so setting
    // it to 0 tells nobody.
    if (std::exchange(mGroups[std::string(group)].volume, volume) == volume) {
        return;
    }
    for (const auto& [id, sound] : mSounds) {
        if (sound->getGroup() == group) {
            sound->updateVolume();
        }
    }
    dispatchSimpleXEvent(SOUND_VOLUME_CHANGED);
}

double SoundManager::getSoundVolume(std::string_view group) const {
    const auto found = mGroups.find(group);
    return found != mGroups.end() ? found->second.volume : 0;
}

bool SoundManager::isMuted(std::string_view group) const {
    const auto found = mGroups.find(group);
    return found != mGroups.end() && found->second.muted;
}

void SoundManager::setMuted(std::string_view group, bool muted) {
    mGroups[std::string(group)].muted = muted;
    for (const auto& [id, sound] : mSounds) {
        // The application's flag concerns every sound. `applyMute` weighs both flags again, so
        // lifting one of them leaves a sound silent while the other is set.
        if (group.empty() || sound->getGroup() == group) {
            applyMute(*sound);
        }
    }
}

void SoundManager::applyMute(SoundData& sound) const {
    if (isMuted() || isMuted(sound.getGroup())) {
        sound.mute();
    } else {
        sound.unmute();
    }
}

void SoundManager::pause() {
    // Pauses do not nest: a second call does nothing, and a single `unpause` ends them all.
    if (!std::exchange(mPaused, true)) {
        for (const auto& [id, sound] : mSounds) {
            sound->pause();
        }
    }
}

void SoundManager::unpause() {
    if (std::exchange(mPaused, false)) {
        for (const auto& [id, sound] : mSounds) {
            sound->unpause();
        }
    }
}

} // namespace quellan
