/*
 * Starts the channels of one sound and keeps them until they complete. `checkChannels` prompts
 * each channel; a finished one sends `COMPLETE`, which comes back through `onChannelComplete` and
 * drops it. Mute and pause are stored here as well as passed on, so that a channel started later
 * begins in the same condition.
 */
#include "system/sound/SoundData.h"

#include "system/sound/SoundManager.h"

namespace quellan {

ChannelData* SoundData::play(int loops, double position) {
    if (!mSound) {
        return nullptr;
    }
    // The channel is born muted, because the audio thread may pick it up at any moment.
    const bool muted = mMuted || SoundManager::instance().isMuted(mGroup);
    const Ref<ChannelData> channel = make<ChannelData>(this, loops, position, muted);
    mChannels.add(channel);
    disposeWithThis(channel);
    if (mPaused) {
        channel->pause();
    }
    // Last of all listeners, since disposing the channel ends the dispatch.
    registerXEventListener(*channel, ChannelData::COMPLETE, &SoundData::onChannelComplete, -1);
    return channel;
}

void SoundData::checkChannels() {
    mChannels.forEach([this](ChannelData& channel) {
        if (channel.getSoundChannel()) {
            channel.checkCompletion();
        } else {
            // Without a voice the channel has no end to report, so it is dropped directly.
            drop(channel);
        }
    });
}

void SoundData::onChannelComplete(XEvent& event) {
    drop(*event.targetAs<ChannelData>());
}

void SoundData::drop(ChannelData& channel) {
    // This can run while `checkChannels` is still walking the list, so the list has to bear a
    // removal in the middle of `forEach`.
    mChannels.remove(&channel);
    channel.dispose();
}

void SoundData::tellChannels(void (ChannelData::*operation)()) {
    mChannels.forEach([operation](ChannelData& channel) { (channel.*operation)(); });
}

void SoundData::updateVolume() {
    tellChannels(&ChannelData::updateVolume);
}

void SoundData::mute() {
    mMuted = true;
    tellChannels(&ChannelData::mute);
}

void SoundData::unmute() {
    mMuted = false;
    tellChannels(&ChannelData::unmute);
}

void SoundData::pause() {
    mPaused = true;
    tellChannels(&ChannelData::pause);
}

void SoundData::unpause() {
    mPaused = false;
    tellChannels(&ChannelData::unpause);
}

} // namespace quellan
