#pragma once

#include "system/basic/SafeList.h"
#include "system/sound/ChannelData.h"

#include <memory>
#include <string>
#include <string_view>
#include <utility>

namespace quellan {

/// A sound that can be played, and the owner of its playing channels.
class SoundData : public BaseObject {
public:
    SoundData(std::string_view id, std::string_view group) : mId(id), mGroup(group) {}

    const std::string& id() const { return mId; }
    const std::string& getGroup() const { return mGroup; }
    const std::shared_ptr<platform::Sound>& sound() const { return mSound; }
    const SafeList<Ref<ChannelData>>& channels() const { return mChannels; }

    /// Starts a channel at the position, in milliseconds. Null without a platform sound.
    ChannelData* play(int loops = 0, double position = 0);

    void updateVolume();
    void mute();
    void unmute();
    void pause();
    void unpause();

    /// Lets the channels that have played to their end say so. The manager calls it every frame.
    void checkChannels();

protected:
    void setSound(std::shared_ptr<platform::Sound> sound) { mSound = std::move(sound); }

private:
    void onChannelComplete(XEvent& event);
    void drop(ChannelData& channel);
    void tellChannels(void (ChannelData::*operation)());

    std::string mId;
    std::string mGroup;
    std::shared_ptr<platform::Sound> mSound;
    SafeList<Ref<ChannelData>> mChannels;
    bool mMuted = false;
    bool mPaused = false;
};

} // namespace quellan
