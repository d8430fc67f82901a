/*
 * Drives one screen between two states: setMessage fills the box, goes to the start state, then to
 * the shown one, and books a delay that ends in the fade back. The box is built with the first
 * message for which its template exists, and mMeasuringText being set is the sign that this is
 * done. That hidden text measures each message before the box is sized.
 */
#include "screens/ShortInfo.h"

#include <algorithm>
#include <cstdint>
#include <string_view>

#include "system/UI/XText.h"
#include "system/sound/SoundManager.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr std::string_view MEASURING_TEXT = R"(<text template="tText" width="1000" height="1000"/>)";

constexpr double ICON_COLUMN = 110;
constexpr double LOWEST_HEIGHT = 70;
constexpr double PHONE_SCALE = 1.8;

constexpr std::string_view STATE_SHOWN = "end";
constexpr int APPEAR_MS = 1;
constexpr int HOLD_MS = 2000;
constexpr int FADE_MS = 3000;
constexpr std::uint32_t SOUND_PAUSE_MS = 2000;

} // namespace

void ShortInfo::info(std::string_view text, std::string_view icon, std::string_view sound) {
    instance().setMessage(text, icon, sound);
}

void ShortInfo::setUp() {
    XScreen::setUp();
    setRelativeWidth(1);
    setRelativeHeight(1);
    mScreenLoaded = true;
}

void ShortInfo::setMessage(std::string_view text, std::string_view icon, std::string_view sound) {
    if (!mMeasuringText) {
        build();
    }
    // Still empty means that build found no template; the message is dropped, not kept for later.
    if (!mMeasuringText) {
        return;
    }
    setText("uiTxtMessage", text);
    setImage("uiImgIcon", icon);
    fitBoxTo(text);

    mScreenTransitionDuration = APPEAR_MS;
    translateScreenState(STATE_START);
    translateScreenState(STATE_SHOWN);
    playSound(sound);
    // Without this, the delay of the previous message would cut the new one short: after messages
    // at 0 and 1500 ms, the fade starts at 3500 ms, not at 2000.
    mFadeDelay.cancel();
    mFadeDelay = addDelay(HOLD_MS, &ShortInfo::fadeOut);
}

// Before the shared library has loaded there is nothing to build from, and nowhere for a message to be seen.
void ShortInfo::build() {
    if (!getTemplate("tToast")) {
        return;
    }
    addElement(*inlineLayout(R"(<element name="uiContainer" template="tToast"/>)"))
        ->setScale(smartPhone() ? PHONE_SCALE : 1);
    mMeasuringText = registerObject(make<XText>(this, inlineLayout(MEASURING_TEXT)));
}

void ShortInfo::fitBoxTo(std::string_view text) {
    mMeasuringText->setText(text);
    mMeasuringText->updateVertices();
    XDisplayObject& container = findSafe("uiContainer");
    // A text 200 wide and 40 high gives a box of 310 by 70.
    container.setWidth(ICON_COLUMN + mMeasuringText->getTextWidth());
    container.setHeight(std::max(LOWEST_HEIGHT, mMeasuringText->getTextHeight()));
}

void ShortInfo::playSound(std::string_view sound) {
    // The last time starts at 0, so sounds also wait until the timer has passed 2000 ms.
    if (!sound.empty() && mLastSoundTime + SOUND_PAUSE_MS < Utils::timer()) {
        mLastSoundTime = Utils::timer();
        SoundManager::instance().playSound(sound);
    }
}

void ShortInfo::fadeOut() {
    mScreenTransitionDuration = FADE_MS;
    translateScreenState(STATE_START);
}

} // namespace quellan
