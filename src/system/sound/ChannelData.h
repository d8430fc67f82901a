#pragma once

#include <memory>

#include "platform/audio/Voice.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

class SoundData;

/// One playing of a sound, with its own volume, fade and pause. Its sound disposes it when it completes, so keep it
/// in a `Weak`. Times are in milliseconds.
class ChannelData final : public XEventDispatcher {
public:
    static constexpr EventType COMPLETE = "soundChannelComplete";

    /// Starts playing. `SoundManager::ENDLESS` loops repeat without end.
    ChannelData(SoundData* sound, int loops, double position = 0, bool muted = false);

    void play(int loops, double position = 0);
    void stop();
    /// Sends `COMPLETE` if the voice has played to its end.
    void checkCompletion();
    int loops() const { return mLoops; }
    /// Null when the platform gave none.
    const std::shared_ptr<platform::Voice>& getSoundChannel() const { return mVoice; }

    double volume() const { return mVolume; }
    void setVolume(double volume);
    /// Applies the product of the fade, the own volume and the group's.
    void updateVolume();
    void setTransform(platform::SoundTransform transform);
    void mute();
    void unmute();

    /// A fade to 0 completes the channel. `progress` says how much of the fade already lies behind.
    void fadeTo(double duration, double start, double target, double progress = 0);
    bool isFading() const { return mFading; }
    double getFadeStart() const { return mFade.start; }
    double getFadeTarget() const { return mFade.target; }
    double getFadeDuration() const { return mFade.duration; }
    double getFadeProgress() const;

    /// A fade rests during the pause too.
    void pause();
    void unpause();
    /// The time since the pause began.
    double getPauseProgress() const;

private:
    struct Fade {
        double startTime = 0;
        double duration = 0;
        double start = 1;
        double target = 1;
    };

    void setUp() override;
    void onDispose() override;
    void stepFade();
    double loudness() const;

    Weak<SoundData> mSound;
    std::shared_ptr<platform::Voice> mVoice;
    int mLoops;
    double mStartPosition; ///< where the next voice begins
    bool mMuted;
    double mVolume = 1;
    double mPan = 0;
    bool mPaused = false;
    double mPauseTime = 0;
    bool mFading = false;
    double mFadeVolume = 1;
    Fade mFade;
};

} // namespace quellan
