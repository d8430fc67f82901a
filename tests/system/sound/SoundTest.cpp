/*
 * Plays sounds through the SoundManager singleton while its mixer is driven by hand, so sound
 * moves on only when a test calls listen(). That call mixes first and then runs a frame, in which
 * files arrive, fades proceed and finished channels go. Tests judge the result by the energy of
 * the mixed samples, by a channel's volume, or by a Weak pointer that empties once the channel is
 * gone.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <numeric>
#include <string>
#include <utility>
#include <vector>

#include "harness/EventCounter.h"
#include "harness/FakeClock.h"
#include "harness/KeyringTest.h"
#include "harness/Warnings.h"
#include "platform/audio/Mixer.h"
#include "support/Embedded.h"
#include "system/load/LoadingManager.h"
#include "system/sound/EmbeddedSounds.h"
#include "system/sound/SoundController.h"
#include "system/sound/SoundData.h"
#include "system/sound/SoundManager.h"

namespace quellan::test {
namespace {

class SoundTest : public testing::Test {
protected:
    SoundTest() {
        sounds.mixer().openManually();
        sounds.createEmbeddedSound(EmbeddedSounds::ERROR, "error");
        sounds.setSoundVolume(0.7, SoundManager::SOUND_GROUP_DEFAULT);
        sounds.setSoundVolume(0.5, SoundManager::SOUND_GROUP_MUSIC);
        // The stream has the same bytes as "error", so both last equally long.
        LoadingManager::instance().fetcher().addMemoryFile("loop.mp3", *embeddedFile(EmbeddedSounds::ERROR));
    }

    /// Mixes so much sound, then runs a frame. Gives the sum of the samples' squares.
    double listen(int milliseconds) {
        // Two floats for each moment, left and right. At a rate of 48000, 100 ms would give 4800 *
        // 2 = 9600 floats; doubling last keeps the pairs whole.
        std::vector<float> samples(platform::Mp3Decoder::SAMPLE_RATE * milliseconds / 1000 * 2);
        sounds.mixer().mix(samples);
        clock.frame(milliseconds);
        return std::inner_product(samples.begin(), samples.end(), samples.begin(), 0.0);
    }

    // Needs a channel that the mixer is playing, as getSoundChannel() can be null.
    static double loudness(const ChannelData* channel) { return channel->getSoundChannel()->transform().volume; }

    FakeClock clock;
    SoundManager& sounds = SoundManager::instance();
};

TEST_F(SoundTest, PlaysAsOftenAsAskedAtTheGroupsVolumeThenCompletes) {
    const Weak<ChannelData> channel = sounds.playSound("error");
    const EventCounter completions(*channel, ChannelData::COMPLETE);
    const double once = listen(3000);
    EXPECT_GT(once, 1);
    EXPECT_EQ(completions.count(), 1);
    EXPECT_FALSE(channel);

    sounds.setSoundVolume(0.35, SoundManager::SOUND_GROUP_DEFAULT);
    sounds.playSound("error", 3);
    // Energy grows with the square of the volume: 0.35 is half of 0.7, so each play has a quarter
    // of the energy, and three plays have 3/4.
    EXPECT_NEAR(listen(6000) / once, 3.0 / 4, 0.01);
    EXPECT_EQ(sounds.playSound("unknown"), nullptr);
}

TEST_F(SoundTest, AStreamStartsWhenItsFileArrivesAndLoopsWithoutEnd) {
    sounds.createStreamSound("loop.mp3", "music");
    const Weak<ChannelData> channel = sounds.playSound("music", SoundManager::ENDLESS);
    EXPECT_EQ(listen(100), 0);
    listen(5000);
    // A single play is over within 3000 ms, so sound at this point proves that the stream has
    // looped.
    EXPECT_GT(listen(2000), 1);
    EXPECT_TRUE(channel);
}

TEST_F(SoundTest, MusicIsHeardOnceADeviceComes) {
    const auto sound = sounds.getSoundData("error")->sound();
    platform::Mixer mixer;
    setenv("SDL_AUDIODRIVER", "none", 1);
    EXPECT_FALSE(mixer.openDevice());
    EXPECT_EQ(mixer.play(sound, 1, 0, {}), nullptr) << "an old click would only surprise";
    // Played 99 times, it is kept without a device and starts when one comes, whereas the single
    // play above is refused.
    const auto music = mixer.play(sound, 99, 0, {});
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    mixer.renewDevice();
    EXPECT_TRUE(KeyringTest::eventually([&] { return music && music->position() > 0; }));
    // Failed EXPECTs don't leave the test, so later tests never inherit the driver.
    unsetenv("SDL_AUDIODRIVER");
}

TEST_F(SoundTest, MissingAndDamagedFilesPlayNothing) {
    const ExpectWarning warning("missing.mp3");
    LoadingManager::instance().fetcher().addMemoryFile("damaged.mp3", std::string(5000, 'x'));
    for (const char* path : {"missing.mp3", "damaged.mp3"}) {
        sounds.createStreamSound(path, path);
        const Weak<ChannelData> channel = sounds.playSound(path, SoundManager::ENDLESS);
        // The second round matters: a file that arrives in the first frame could be heard only
        // then.
        EXPECT_EQ(listen(100) + listen(100), 0);
        EXPECT_FALSE(channel);
    }
}

TEST_F(SoundTest, TheSwitchAndTheBackgroundMuteIndependently) {
    const ChannelData* effect = sounds.playSound("error");
    sounds.onDeactivate();
    sounds.createStreamSound("loop.mp3", "music");
    const ChannelData* music = sounds.playSound("music");
    EXPECT_EQ(loudness(music), 0) << "music that starts in the background";

    SoundController& controller = SoundController::instance();
    controller.toggle();
    // This silence comes from the background. The first toggle turns off just the music, as the
    // effect's 0.7 after onActivate() shows; the second turns off both, and the third brings both
    // back.
    EXPECT_EQ(loudness(effect), 0);
    sounds.onActivate();
    EXPECT_EQ(std::pair(loudness(effect), loudness(music)), std::pair(0.7, 0.0));
    controller.toggle();
    EXPECT_EQ(std::pair(loudness(effect), loudness(music)), std::pair(0.0, 0.0));
    controller.toggle();
    EXPECT_EQ(std::pair(loudness(effect), loudness(music)), std::pair(0.7, 0.5));
}

TEST_F(SoundTest, AFadeToSilenceRestsInAPauseAndEndsTheChannel) {
    const Weak<ChannelData> channel = sounds.playSound("error", SoundManager::ENDLESS);
    channel->fadeTo(200, 1, 0);
    listen(100);
    sounds.pause();
    EXPECT_EQ(sounds.playSound("error"), nullptr);
    EXPECT_EQ(listen(5000), 0);
    sounds.unpause();
    // Half of the 200 ms fade has passed, so 0.7 * 0.5 = 0.35. The 5000 ms of pause count neither
    // for the fade nor for the position.
    EXPECT_DOUBLE_EQ(loudness(channel), 0.35);
    EXPECT_NEAR(channel->getSoundChannel()->position(), 100, 1);
    listen(100);
    EXPECT_FALSE(channel);
}

// Leaves out the fixture, so no mixer is opened. The channel exists without a mixer channel that
// could end it, and still has to be gone after one frame.
TEST(SoundWithoutDevice, ChannelsDoNotPileUp) {
    FakeClock clock;
    const SoundData* click = SoundManager::instance().createEmbeddedSound(EmbeddedSounds::CLICK, "click");
    EXPECT_EQ(SoundManager::instance().playSound("click")->getSoundChannel(), nullptr);
    clock.frame();
    EXPECT_TRUE(click->channels().empty());
}

} // namespace
} // namespace quellan::test
