// What the player hears of the whole client.
#include <gtest/gtest.h>

#include <functional>
#include <numeric>
#include <string_view>
#include <vector>

#include "game/Notices.h"
#include "game/schedule/ScheduleManager.h"
#include "harness/app/TradeTest.h"
#include "platform/audio/Mixer.h"
#include "screens/Root.h"
#include "screens/user/Options.h"
#include "system/sound/EmbeddedSounds.h"
#include "system/sound/SoundData.h"
#include "system/sound/SoundManager.h"

namespace quellan::test {
namespace {

// Opens the mixer by hand, so that a test measures samples instead of needing an audio device.
// `listen` moves the playback on as it measures, so each call covers the stretch after the one
// before, and sound left unheard runs into the next result.
class GameSound : public TradeTest {
protected:
    GameSound() { sounds.mixer().openManually(); }

    /// The sum of the squares of the next samples.
    double listen(int seconds) {
        // Each second takes `SAMPLE_RATE` values for each of two channels.
        std::vector<float> samples(platform::Mp3Decoder::SAMPLE_RATE * seconds * 2);
        sounds.mixer().mix(samples);
        // The start value has to be 0.0, since an int 0 would cut the sum to a whole number at
        // every step.
        return std::inner_product(samples.begin(), samples.end(), samples.begin(), 0.0);
    }
    void silence(const char* slider) {
        // The drag goes far enough left to reach the slider's lower end, where its volume is 0.
        drag(slider, {-1000, 0});
        listen(1); // Whatever the drag has set off.
    }

    SoundManager& sounds = SoundManager::instance();
};

TEST_F(GameSound, MusicAndAtmospherePlayOnTheMapEachByItsOwnSlider) {
    Root::addScreen(make<Options>());
    waitForElement("uiSliderMusicVolume");
    // With the other sounds silenced first, whatever is still heard must be the music.
    silence("uiSliderSoundVolume");
    EXPECT_GT(listen(2), 1) << "music";
    silence("uiSliderMusicVolume");
    // A sum of squares is 0 only when each sample is 0, so no tolerance is needed.
    EXPECT_EQ(listen(1), 0);
    tap("uiSliderSoundVolume");
    EXPECT_GT(listen(2), 1) << "atmosphere";
}

TEST_F(GameSound, EachDeedHasItsSound) {
    // Has to cover the longest sound, or its tail would count towards the next measurement.
    constexpr int LONGEST_SECONDS = 3;
    // These two would go on playing through each measurement, so they rest and leave only the
    // sounds of the deeds.
    sounds.getSoundData("opener")->pause();
    sounds.getSoundData("atmo")->pause();
    driveHalfwayTo(homeFactory(GoodType::SALTS));
    const auto hearChat = [this] {
        server.push(SocketEvent::CHAT_MESSAGE,
                    {{"chan", "global"}, {"player", {{"id", 999}, {"name", "Bo"}}}, {"msg", "Hi"}});
        frames(2);
    };
    const auto sendOff = [this] {
        ScheduleManager& editor = ScheduleManager::instance();
        editor.start(firstTransporter().id());
        waitForElement("uiEditor");
        editor.load(homeFactory(GoodType::SALTS).id(), GoodType::SALTS);
        editor.unload(HOME);
        push("uiBtBuyMissingContainer");
        // Plays out what the purchase has set off, so that only the sounds of accepting the
        // schedule are measured.
        listen(LONGEST_SECONDS);
        push("uiBtAcceptSchedule");
    };
    const struct {
        const char* name;
        std::function<void()> deed;
        std::vector<std::string_view> files;
    } cases[] = {
        {"button", [this] { tap("uiBtCompass"); }, {EmbeddedSounds::CLICK}},
        {"transporter", [this] { tapEntity(firstTransporter().id()); }, {EmbeddedSounds::CLICK}},
        {"refusal", [] { Notices::refuse("No"); }, {EmbeddedSounds::ERROR}},
        {"chat", hearChat, {EmbeddedSounds::CHAT_NOTIFY}},
        // Once for the button, and once for the server's yes.
        {"route", sendOff, {EmbeddedSounds::CLICK, EmbeddedSounds::TRANSPORT, EmbeddedSounds::TRANSPORT}},
    };
    for (const auto& [name, deed, files] : cases) {
        frame(2100); // A toast is silent so soon after another.
        for (const std::string_view file : files) {
            // Plays the expected files together as the reference. A file listed twice finds its
            // sound already known and gets a second channel of it.
            sounds.createEmbeddedSound(file, file)->play();
        }
        const double expected = listen(LONGEST_SECONDS);
        deed();
        // The ratio may be off by a thousandth at most, so a missing or additional sound shows up
        // as a different energy.
        EXPECT_NEAR(listen(LONGEST_SECONDS) / expected, 1, 0.001) << name;
    }
}

} // namespace
} // namespace quellan::test
