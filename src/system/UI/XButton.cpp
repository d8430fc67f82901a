/*
 * Turns touch events into button actions. A press records its time and listens for the end of the
 * touch anywhere; a release routed to the button fires the action if it is pressed and the finger
 * has stayed near. `update` does what needs time: it resets a press whose release never arrived,
 * lifts locks whose tasks are gone, and repeats the action of a held multi button. The enabled
 * state combines the caller's wish with the list of locking tasks.
 */
#include "system/UI/XButton.h"

#include <cmath>
#include <cstdint>
#include <string_view>
#include <utility>
#include <vector>

#include "system/UI/XControlListener.h"
#include "system/UI/XUIManager.h"
#include "system/UI/events/XUITouchAction.h"
#include "system/gfx/RenderManager.h"
#include "system/input/InputManager.h"
#include "system/network/NetRequest.h"
#include "system/sound/SoundManager.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

/// How far a finger may stray on a full-HD stage, in pixels. It grows with the square of the stage's diagonal.
constexpr double TAP_DISTANCE = 70;
constexpr double FULL_HD_DIAGONAL_SQUARED = 4852800;
constexpr int REPEATS_PER_SPEED = 10;
constexpr std::int64_t DOUBLE_CLICK_MS = 300;

// The limit scales with area: at 1920 by 1080 it is 70 pixels; at 3840 by 2160 the squared
// diagonal is four times as large and it is 280.
bool touchIsTap() {
    const Rectangle& view = RenderManager::instance().view();
    const Point slide = InputManager::instance().getAsoluteSlideDelta();
    const double diagonalSquared = view.width * view.width + view.height * view.height;
    return std::hypot(slide.x, slide.y) < TAP_DISTANCE * diagonalSquared / FULL_HD_DIAGONAL_SQUARED;
}

} // namespace

void XButton::setText(std::string_view textOrKey) {
    if (textOrKey != mText) {
        mText = textOrKey;
        setText("uiLabel", mText);
    }
}

bool XButton::awaitsTap() const {
    return state() == XState::PRESSED && touchIsTap();
}

void XButton::applyValue(Attrib key, const Value& value) {
    switch (key) {
        case Attrib::Text:
            return setText(value.toText());
        case Attrib::Multi:
            return setMulti(value.truthy());
        default:
            return XImage::applyValue(key, value);
    }
}

Value XButton::getAttribValue(Attrib key) const {
    switch (key) {
        case Attrib::Text:
            return mText;
        case Attrib::Multi:
            return mMulti;
        default:
            return XImage::getAttribValue(key);
    }
}

void XButton::update() {
    // A pointer that left through a clickable child was released without this button hearing of it.
    if (std::exchange(mJustReleased, false) && state() == XState::PRESSED) {
        setState(XState::DEFAULT);
    }
    XImage::update();
    // A double click is meant once, however soon the first one's answer comes.
    const bool mayUnlock = Utils::timer() - mPressedTick >= DOUBLE_CLICK_MS;
    // A task that ends 120 ms after the press is kept until 300 ms have passed. If others remain,
    // `setEnabled` leaves the button locked.
    if (mayUnlock && std::erase_if(mTasks, [](const auto& task) { return !task; }) > 0) {
        setEnabled(mEnabledWhenFree);
    }
    if (mMulti && mPressed && enabled()) {
        repeatWhenDue();
    }
}

void XButton::onTouchAction(const XUITouchAction& action, bool notifyParent) {
    if (action.type == XUITouchAction::RELEASE) {
        release(); // Not passed on, so that the row below a tapped button is not selected.
        return;
    }
    if (action.type == XUITouchAction::MOVE && enabled()) {
        XUIManager::instance().setCursor(XUIManager::MOUSE_CURSOR_BUTTON);
    } else if (action.type == XUITouchAction::MOVE_OUT) {
        XUIManager::instance().setCursor(XUIManager::MOUSE_CURSOR_STANDARD);
    } else if (action.type == XUITouchAction::PRESS && enabled()) {
        press();
    }
    XImage::onTouchAction(action, notifyParent);
}

void XButton::onAction() {
    dispatchSimpleXEvent(PRESSED_EVENT);
    blubb();
    SoundManager::instance().playSound("click");
    if (XControlListener* listener = controlListener()) {
        listener->onButtonClick(*this);
    }
}

// Holds the task weakly, so the lock does not keep it alive; an entry that turns empty marks it as
// gone.
void XButton::lockFor(const BaseObject& task) {
    mTasks.emplace_back(&task);
    setEnabled(mEnabledWhenFree);
}

void XButton::setEnabled(bool enabled) {
    // Remembered even while locked, so a button disabled during a request stays disabled after it.
    mEnabledWhenFree = enabled;
    if (const bool now = enabled && mTasks.empty(); now != XImage::enabled()) { // Anew, it would cancel a press.
        XImage::setEnabled(now);
    }
}

void XButton::onRequestStart(NetRequest& request) {
    lockFor(request);
}

void XButton::press() {
    mPressed = true;
    mJustReleased = false;
    mPressedTick = Utils::timer();
    // `mMultiPressedTick` needs no reset: once the 500 ms threshold is over, a repeat from an
    // earlier hold is more than 100 ms old.
    mMultiFactor = 1;
    mMultiCount = 0;
    setState(XState::PRESSED);
    registerXEventListener(InputManager::instance(), InputEvent::TOUCH_FINISHED_EVENT, &XButton::onTouchFinished);
}

void XButton::release() {
    mPressed = mJustReleased = false;
    if (state() == XState::PRESSED) {
        // Reset before the action, so that the action meets a button that is no longer pressed.
        setState(XState::DEFAULT);
        if (touchIsTap()) {
            onAction();
        }
    }
}

// Heard wherever the pointer is, and before the UI root routes the same release.
void XButton::onTouchFinished() {
    mPressed = false;
    mJustReleased = true;
    releaseXEventListener(InputManager::instance(), InputEvent::TOUCH_FINISHED_EVENT, &XButton::onTouchFinished);
}

void XButton::repeatWhenDue() {
    const std::int64_t now = Utils::timer();
    if (now - mPressedTick <= MULTI_PRESS_THRESHOLD ||
        now - mMultiPressedTick <= MULTI_PRESS_INTERVALL * mMultiFactor) {
        return;
    }
    // Each tenth repeat halves the gap, from 100 ms to 50 to 25, though `update` fires at most one
    // per call.
    if (++mMultiCount % REPEATS_PER_SPEED == 0) {
        mMultiFactor /= 2;
    }
    mMultiPressedTick = now;
    onAction();
}

} // namespace quellan
