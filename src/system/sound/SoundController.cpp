/*
 * Cycles one setting through three states and turns each into mute flags for the default and the
 * music group. `setState` only stores and announces the state; the flags change in `apply`, which
 * `toggle` calls right after it.
 */
#include "system/sound/SoundController.h"

#include "support/Text.h"
#include "system/locale/Loca.h"
#include "system/sound/SoundManager.h"

#include <array>
#include <string>
#include <string_view>
#include <utility>

namespace quellan {
namespace {

// Indexed by `State`, so the order must match the enum. The size also tells `toggle` where to
// wrap: (2 + 1) % 3 is 0.
constexpr std::array STATE_TEXTS = {"SID_MENU_SOUND_AND_MUSIC_ON", "SID_MENU_MUSIC_OFF",
                                    "SID_MENU_SOUND_AND_MUSIC_OFF"};

void setAudible(std::string_view group, bool audible) {
    if (audible) {
        SoundManager::instance().unmute(group);
    } else {
        SoundManager::instance().mute(group);
    }
}

} // namespace

void SoundController::setState(State state) {
    if (std::exchange(mState, state) != state) {
        tell();
    }
}

void SoundController::toggle() {
    setState(static_cast<State>((mState + 1) % STATE_TEXTS.size()));
    apply();
}

void SoundController::apply() const {
    setAudible(SoundManager::SOUND_GROUP_DEFAULT, mState != STATE_NONE);
    setAudible(SoundManager::SOUND_GROUP_MUSIC, mState == STATE_ALL);
}

std::string SoundController::getSoundText() const {
    return toUpperCase(Loca::translate(STATE_TEXTS.at(mState)));
}

} // namespace quellan
