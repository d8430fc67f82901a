#include "system/sound/ChannelData.h"

#include <algorithm>
#include <utility>

#include "platform/audio/Mixer.h"
#include "system/clock/ClockManager.h"
#include "system/sound/SoundData.h"
#include "system/sound/SoundManager.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr int PRACTICALLY_ENDLESS = 0xFFFFFF;

} // namespace

ChannelData::ChannelData(SoundData* sound, int loops, double position, bool muted)
    : mSound(sound), mLoops(loops), mStartPosition(position), mMuted(muted) {}

void ChannelData::setUp() {
    XEventDispatcher::setUp();
    play(mLoops, mStartPosition);
}

void ChannelData::onDispose() {
    if (mVoice) {
        std::exchange(mVoice, nullptr)->stop();
    }
    XEventDispatcher::onDispose();
}

void ChannelData::play(int loops, double position) {
    if (!valid() || !mSound) {
        return;
    }
    if (mVoice) {
        mVoice->stop();
    }
    mLoops = loops;
    const int runs = loops == SoundManager::ENDLESS ? PRACTICALLY_ENDLESS : loops;
    mVoice = SoundManager::instance().mixer().play(mSound->sound(), runs, position, {loudness(), mPan});
}

void ChannelData::stop() {
    if (mVoice) {
        mVoice->stop();
        dispatchSimpleXEvent(COMPLETE);
    }
}

void ChannelData::checkCompletion() {
    if (mVoice && mVoice->ended() && !mPaused) {
        dispatchSimpleXEvent(COMPLETE);
    }
}

double ChannelData::loudness() const {
    return mMuted || !mSound ? 0 : mFadeVolume * mVolume * SoundManager::instance().getSoundVolume(mSound->getGroup());
}

void ChannelData::updateVolume() {
    setTransform({loudness(), mPan});
}

void ChannelData::setTransform(platform::SoundTransform transform) {
    if (mVoice) {
        mPan = transform.pan;
        mVoice->setTransform(transform);
    }
}

void ChannelData::setVolume(double volume) {
    mVolume = volume;
    updateVolume();
}

void ChannelData::mute() {
    mMuted = true;
    updateVolume();
}

void ChannelData::unmute() {
    mMuted = false;
    updateVolume();
}

void ChannelData::fadeTo(double duration, double start, double target, double progress) {
    const double now = mPaused ? mPauseTime : Utils::timer();
    mFading = true;
    mFade = {now - progress * duration, duration, start, target};
    mFadeVolume = start;
    updateVolume();
    registerXEventListener(ClockManager::instance(), ClockManager::UPDATE_EVENT, &ChannelData::stepFade);
}

double ChannelData::getFadeProgress() const {
    const double now = mPaused ? mPauseTime : Utils::timer();
    return mFade.duration > 0 ? std::min(1.0, (now - mFade.startTime) / mFade.duration) : 1;
}

void ChannelData::stepFade() {
    mFadeVolume = Utils::fLerp(mFade.start, mFade.target, getFadeProgress());
    updateVolume();
    if (mFadeVolume != mFade.target) {
        return;
    }
    mFading = false;
    releaseXEventListener(ClockManager::instance(), ClockManager::UPDATE_EVENT, &ChannelData::stepFade);
    if (mFade.target == 0) {
        stop();
    }
}

void ChannelData::pause() {
    if (std::exchange(mPaused, true)) {
        return;
    }
    mPauseTime = Utils::timer();
    if (mVoice) {
        mStartPosition = mVoice->position();
        mVoice->stop();
    }
}

void ChannelData::unpause() {
    if (std::exchange(mPaused, false)) {
        mFade.startTime += getPauseProgress();
        play(mLoops, mStartPosition);
    }
}

double ChannelData::getPauseProgress() const {
    return Utils::timer() - mPauseTime;
}

} // namespace quellan
