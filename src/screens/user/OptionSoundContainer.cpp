/*
 * Ties two volume sliders to the sound manager in both directions. Moving a slider stores its
 * value as a local setting and sets the volume of its group; when the manager reports a change,
 * showVolumes() moves the sliders. Both directions use the table VOLUMES.
 */
#include "screens/user/OptionSoundContainer.h"

#include <string_view>

#include "game/profile/ProfileManager.h"
#include "system/UI/XSlider.h"
#include "system/browsergame/LocalSettings.h"
#include "system/sound/SoundManager.h"

namespace quellan {

namespace {

// Sliders and stored settings use this scale and the sound manager fractions: a slider at 40 sets
// a volume of 0.4.
constexpr double FULL_SLIDER = 100;

struct Volume {
    std::string_view slider;
    std::string_view group;
    std::string_view setting;
};

constexpr Volume VOLUMES[] = {
    {"uiSliderSoundVolume", SoundManager::SOUND_GROUP_DEFAULT, LocalSettings::SOUND_VOLUME},
    {"uiSliderMusicVolume", SoundManager::SOUND_GROUP_MUSIC, LocalSettings::MUSIC_VOLUME},
};

} // namespace

void OptionSoundContainer::setUp() {
    OptionContainer::setUp();
    registerXEventListener(SoundManager::instance(), SoundManager::SOUND_VOLUME_CHANGED,
                           &OptionSoundContainer::showVolumes);
    showVolumes();
}

void OptionSoundContainer::showVolumes() {
    for (const Volume& volume : VOLUMES) {
        // Without notification, since the slider would otherwise report the change back and have
        // it stored and set again.
        findSlider(volume.slider)
            ->setValue(SoundManager::instance().getSoundVolume(volume.group) * FULL_SLIDER, /*notify=*/false);
    }
}

void OptionSoundContainer::onSliderChange(XSlider& slider) {
    for (const Volume& volume : VOLUMES) {
        if (slider.name() == volume.slider) {
            ProfileManager::instance().setLocalSetting(volume.setting, slider.getValue());
            SoundManager::instance().setSoundVolume(slider.getValue() / FULL_SLIDER, volume.group);
        }
    }
    OptionContainer::onSliderChange(slider);
}

} // namespace quellan
