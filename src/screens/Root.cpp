/*
 * Builds the frame in which the other screens are shown: setUp registers the listeners and loads
 * the layout, and onLoadComplete looks up the layers which addToLayer fills later. Until then the
 * layer pointers are empty and adding a screen has no effect. On each update the game's view and
 * the overlay's visibility decide which layers are seen. Notices arrive through the private
 * NoticeDisplay overrides and become toasts or pop-ups.
 */
#include "screens/Root.h"

#include <string_view>

#include "game/world/WorldSettings.h"
#include "screens/GameModes.h"
#include "screens/PopUp.h"
#include "screens/ShortInfo.h"
#include "screens/loading/Loading.h"
#include "screens/overlay/ConnectionQuality.h"
#include "screens/user/StartFlow.h"
#include "system/app/SystemMessage.h"
#include "system/browsergame/LocalRecord.h"
#include "system/gamemode/GameModeManager.h"
#include "system/gfx/RenderManager.h"
#include "system/input/InputManager.h"
#include "system/locale/Loca.h"
#include "system/sound/SoundController.h"

namespace quellan {

namespace {

/// Above all layers, since that of the screens is hidden until the map is shown.
void warnOfUnsavedRecord() {
    StartFlow::showOnRoot(PopUp::createOkPopUp("SID_ERROR", "SID_RECORD_NOT_SAVED", {}, Notices::INFO_ICON));
}

} // namespace

void Root::setUp() {
    XScreen::setUp();
    disableTransitions();
    registerXEventListener(InputManager::instance(), KeyEvent::KEY_DOWN, &Root::onKeyDown);
    registerXEventListener(GameModeManager::instance(), GameModeChangeEvent::CHANGE_EVENT, &Root::onGameModeChange);
    registerXEventListener(WorldSettings::instance(), WorldSettings::UPDATE_EVENT,
                           [this] { setImage("uiImgVignette", WorldSettings::instance().vignetteTex()); });
    // Registered ahead of load, so that a failure while Root.xml is loading can be heard too.
    registerXEventListener(staticDispatcher(), XLIBRARY_FAILED, &Root::onDamagedScreen);
    load("Root.xml");
}

void Root::onLoadComplete() {
    // This comes first, because setFolded uses mSystemBar without a check, and disableButtons
    // would silently do nothing while there is no bar.
    buildSystemBar();
    mOverlay = find("uiGameoverlay");
    mMapLayer = find("uiMapUI");
    mBackScreens = find("uiScreensBack");
    mScreens = find("uiScreens");
    mTutorials = find("uiTutorial");
    addChild(make<ConnectionQuality>(this));
    XScreen::onLoadComplete();
    addChild(&ShortInfo::instance());
    setFolded(true);
    startflow();
    // A write can have failed before anyone listened, so the flag is asked first. The listener is
    // needed only when the warning has not been given yet.
    if (LocalRecord::instance().writeHasFailed()) {
        warnOfUnsavedRecord();
    } else {
        registerXEventListener(LocalRecord::instance(), LocalRecord::WRITE_FAILED, [] { warnOfUnsavedRecord(); });
    }
}

// With mDamaged set, rendering stays off here; otherwise the end of the animation would undo what
// onDamagedScreen did and cover its message.
void Root::onInAnimationComplete() {
    // The first frame takes the place of the splash, and of the message that the context is being made anew.
    RenderManager::instance().setEnable(!mDamaged);
}

/// On the way into the game every screen is needed, and the toast may be among what is missing.
void Root::onDamagedScreen() {
    if (gameModes().view() == GameView::NONE) {
        mDamaged = true;
        RenderManager::instance().setEnable(false); // The next frame would take the message's place.
        SystemMessage::show(Loca::translate("SID_LOAD_FAILED"), Loca::translate("SID_LOAD_FAILED_FILES"));
    } else {
        ShortInfo::info("SID_LOAD_FAILED_FILES");
    }
}

void Root::update() {
    // The layers are looked up together, so this one check stands for all three used below. While
    // the game is arriving, the map layer keeps the visibility it had.
    if (mMapLayer) {
        const bool arriving = gameModes().arriving();
        mBackScreens->setVisible(!arriving);
        if (!arriving) {
            mMapLayer->setVisible(gameModes().view() == GameView::MAP && mOverlay->visible());
        }
    }
    XScreen::update();
}

// The layer is passed as a pointer to member, so one function serves all layers. It asks
// existing(), which may be null, and a null element is ignored, so callers may pass on a factory's
// null. A negative index appends: with three children, ON_TOP becomes index 3.
void Root::addToLayer(Weak<XDisplayObject> Root::*layer, XDisplayObject* element, int index) {
    const Root* root = existing();
    if (XDisplayObject* parent = root ? (root->*layer).get() : nullptr; parent && element) {
        parent->addChildAt(element, index < 0 ? parent->numChildren() : index);
    }
}

void Root::startflow() {
    findSafe("uiRootLoading").addChild(&Loading::instance());
    disableButtons();
}

void Root::removeScreens() {
    if (mScreens) {
        mScreens->removeChildren();
    }
}

void Root::showToast(std::string_view text, std::string_view icon, std::string_view sound) {
    ShortInfo::info(text, icon, sound);
}

void Root::showOkPopUp(std::string_view title, std::string_view text, std::string_view icon, Callback<> onOk) {
    addScreen(PopUp::createOkPopUp(title, text, PopUp::whenConfirmed(onOk), icon));
}

void Root::showPremiumPopUp(MTX kind, int amount, Callback<> onConfirmed) {
    // Where there is nothing to ask, onConfirmed has already been run by the time the factory
    // returns, and the null it gives is ignored by addScreen.
    addScreen(PopUp::createMtxPopUp(kind, amount, PopUp::whenConfirmed(onConfirmed)));
}

void Root::onKeyDown(KeyEvent& event) {
    if (event.keyCode() == platform::keys::MENU) {
        SoundController::instance().toggle();
    } else if (event.keyCode() == platform::keys::BACK) {
        dispatchSimpleXEvent(MENU_BUTTON_EVENT, Value{{"source", "system"}});
    }
}

void Root::onGameModeChange() {
    // The listener is registered in setUp, before the layout has loaded, so a change of mode can
    // come while there is no bar yet.
    if (mSystemBar) {
        mSystemBar->setVisible("uiBtWelcome", gameModes().view() != GameView::NONE);
    }
}

} // namespace quellan
