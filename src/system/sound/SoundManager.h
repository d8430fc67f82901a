#pragma once

#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace quellan {

namespace platform {
class Mixer;
}

class ChannelData;
class SoundData;

/// Keeps every sound under an identifier and in a group, each group with its volume and mute flag. The volumes start
/// at 0, so nothing is heard before the player's settings are known.
class SoundManager final : public XEventDispatcher, public Singleton<SoundManager> {
public:
    static constexpr std::string_view SOUND_GROUP_DEFAULT = "default";
    static constexpr std::string_view SOUND_GROUP_MUSIC = "music";
    static constexpr EventType SOUND_VOLUME_CHANGED = "SoundManager:change";
    static constexpr int ENDLESS = -1;

    /// An identifier that is taken keeps its sound, which is returned.
    SoundData* createEmbeddedSound(std::string_view embeddedFile, std::string_view id);
    SoundData* createStreamSound(std::string_view path, std::string_view id,
                                 std::string_view group = SOUND_GROUP_MUSIC);
    SoundData* getSoundData(std::string_view id) const;

    /// Null for an unknown identifier, and while paused. The sound owns the channel until it completes.
    ChannelData* playSound(std::string_view id, int loops = 0);

    /// From 0 to 1.
    void setSoundVolume(double volume, std::string_view group);
    double getSoundVolume(std::string_view group) const;

    /// No group stands for the application as a whole. A sound is heard when neither that nor its group is muted.
    bool isMuted(std::string_view group = {}) const;
    void mute(std::string_view group = {}) { setMuted(group, true); }
    void unmute(std::string_view group = {}) { setMuted(group, false); }

    void pause();
    void unpause();
    void onDeactivate() { mute(); }
    void onActivate() { unmute(); }

    /// Silent until it is given an output.
    platform::Mixer& mixer() const { return *mMixer; }

private:
    struct Group {
        double volume = 0;
        bool muted = false;
    };

    void setUp() override;
    void onFrame();
    void renewDevice();
    SoundData* add(const Ref<SoundData>& sound);
    void setMuted(std::string_view group, bool muted);
    void applyMute(SoundData& sound) const;

    std::shared_ptr<platform::Mixer> mMixer;
    std::map<std::string, Ref<SoundData>, std::less<>> mSounds;
    std::map<std::string, Group, std::less<>> mGroups;
    bool mPaused = false;
};

} // namespace quellan
