// Root: the foldable column of buttons at the top right.

#include <functional>
#include <string_view>

#include "game/profile/ProfileManager.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/info/Welcome.h"
#include "screens/user/Options.h"
#include "screens/user/Register.h"
#include "screens/user/Support.h"
#include "system/UI/XUIManager.h"
#include "system/UI/events/XUITouchEvent.h"
#include "system/app/BaseApp.h"
#include "system/locale/Loca.h"
#include "system/sound/SoundManager.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

// No flag records whether the menu is open: that is read from screenState(), by comparing it with
// these two names.
constexpr std::string_view STATE_FOLDED = "fold";
constexpr std::string_view STATE_UNFOLDED = "unfold";

// One group above zero is enough. With effects at 0 and music still playing, this is true, so the
// next tap on the sound button mutes both.
bool soundIsAudible() {
    const SoundManager& sound = SoundManager::instance();
    return sound.getSoundVolume(SoundManager::SOUND_GROUP_DEFAULT) > 0 ||
           sound.getSoundVolume(SoundManager::SOUND_GROUP_MUSIC) > 0;
}

} // namespace

void Root::buildSystemBar() {
    mSystemBar =
        findSafe("uiSystemBar")
            .addChild(make<XDisplayObject>(this, templateLayout(smartPhone() ? "tMobileSystemBar" : "tSystemBar")));
    registerXEventListener(SoundManager::instance(), SoundManager::SOUND_VOLUME_CHANGED, &Root::updateSoundButton);
    // The listener reports only changes, so the first picture has to be set by hand. It needs
    // mSystemBar, which is why the bar is made before.
    updateSoundButton();
    for (const EventType press : {XUITouchEvent::TOUCH, XUITouchEvent::TOUCH_OUTSIDE}) {
        registerXEventListener(XUIManager::instance(), press, &Root::onPress);
    }

    // This button and the next do not go through addAction: folding after the toggle would at once
    // undo an unfolding.
    onClick("uiBtToggleSysMenu", [this] { setFolded(screenState() != STATE_FOLDED); });
    onClick("uiBtWelcome", [] { addScreen(make<Welcome>()); });
    const auto addAction = [this](std::string_view button, const std::function<void()>& run) {
        // Both captures outlive buildSystemBar: run is copied into the handler, since the
        // reference and the lambda addAction itself are gone by the time of a click.
        onClick(button, [this, run] {
            run();
            setFolded(true);
        });
    };
    addAction("uiBtOptions", [] { addScreen(make<Options>()); });
    addAction("uiBtSupport", [] { addScreen(make<Support>()); });
    addAction("uiBtOverlay", [this] { toggleOverlay(); });
    addAction("uiBtFullscreen", [] { BaseApp::current().toggleFullScreen(); });
    addAction("uiBtLogoutButton", [this] { askToLogOff(); });
    addAction("uiBtForum", [] { Utils::openURL(Loca::translate("SID_FORUM_URL")); });
    addAction("uiBtSound", [this] { toggleSound(); });
}

/// An open menu covers the fleet list: where the first route was edited, a tap would now log off.
void Root::onPress() {
    // Presses on the bar are left to its buttons. If they folded the menu here, the toggle button
    // would then find it folded and open it again.
    if (screenState() == STATE_UNFOLDED && !XUIManager::instance().wasPressed(*mSystemBar)) {
        setFolded(true);
    }
}

void Root::enableButtons() {
    setMenuButtonsEnabled(true);
}

void Root::disableButtons() {
    setMenuButtonsEnabled(false);
}

// The remaining buttons, such as sound and log-off, are not touched and work during loading too.
// Without a bar the call does nothing and is not remembered.
void Root::setMenuButtonsEnabled(bool enabled) {
    if (mSystemBar) {
        mSystemBar->setEnabled("uiBtOptions", enabled);
        mSystemBar->setEnabled("uiBtSupport", enabled);
        mSystemBar->setEnabled("uiBtOverlay", enabled); // There is none yet, and the game would start without it.
    }
}

// The state belongs to Root, but the picture to the bar, so this may be called only once
// buildSystemBar has run.
void Root::setFolded(bool folded) {
    translateScreenState(folded ? STATE_FOLDED : STATE_UNFOLDED);
    mSystemBar->setImage("uiBtToggleSysMenu", folded ? "ui_openlist" : "ui_closelist_up");
}

// Only the overlay is switched here; the map layer follows in the next Root::update, which reads
// the overlay's visibility.
void Root::toggleOverlay() {
    const bool shown = !mOverlay->visible();
    mOverlay->setVisible(shown);
    mSystemBar->setImage("uiBtOverlay", shown ? "ui_overlayofflist" : "ui_overlayonlist");
}

void Root::toggleSound() {
    // Unmuting sets both groups to the default volume, not to what they had before muting.
    const int percent = soundIsAudible() ? 0 : LocalSettings::DEFAULT_VOLUME;
    // The settings hold whole percent, the sound manager a fraction. Dividing by 100.0 keeps the
    // decimals: 50 gives 0.5, where a whole-number division would give 0. The button's picture
    // follows through the SOUND_VOLUME_CHANGED listener.
    SoundManager::instance().setSoundVolume(percent / 100.0, SoundManager::SOUND_GROUP_DEFAULT);
    SoundManager::instance().setSoundVolume(percent / 100.0, SoundManager::SOUND_GROUP_MUSIC);

    ProfileManager& profile = ProfileManager::instance();
    profile.setLocalSetting(LocalSettings::SOUND_VOLUME, percent);
    profile.setLocalSetting(LocalSettings::MUSIC_VOLUME, percent);
    profile.writeLocalData();
}

// The picture shows what a tap would do.
void Root::updateSoundButton() {
    mSystemBar->setImage("uiBtSound", soundIsAudible() ? "ui_soundofflist" : "ui_soundonlist");
}

void Root::askToLogOff() {
    if (ProfileManager::instance().registered()) {
        BaseApp::current().logOff();
        return;
    }
    if (mLogOffQuestion) { // The button lies above it, and can still be tapped.
        return;
    }
    // The pointer is weak, so it does not keep the box alive, and once the box is gone a new tap
    // can ask again.
    mLogOffQuestion = addScreen(
        PopUp::createABPopUp("SID_UNREGISTERED_LOGOFF_WARNING", "SID_UNREGISTERED_LOGOFF_MESSAGE", "SID_TT_LOG_OUT",
                             "SID_REGISTER", {this, &Root::onLogOffAnswer}, "bt_round_modifiy"));
}

// Closing the box gives RESULT_CLOSE, which matches neither branch, so the player stays logged on
// and nothing opens.
void Root::onLogOffAnswer(int result) {
    if (result == PopUp::RESULT_A) {
        BaseApp::current().logOff();
    } else if (result == PopUp::RESULT_B) {
        addScreen(make<Register>());
    }
}

} // namespace quellan
