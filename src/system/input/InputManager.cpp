#include "system/input/InputManager.h"

#include <cmath>
#include <cstdint>
#include <optional>
#include <utility>

#include "system/app/BrowserUtil.h"
#include "system/app/Stage.h"
#include "system/clock/ClockManager.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr std::uint32_t DOUBLE_TOUCH_MILLISECONDS = 300;
constexpr double SLIDE_PER_PIXEL = 0.001;
/// How far a tap may stray, as a share of the stage's width.
constexpr double TAP_REACH = 0.05;

} // namespace

void InputManager::setUp() {
    Task::setUp();
    ClockManager::instance().addClockObject(this);
}

void InputManager::init() {
    Stage& stage = Stage::instance();
    registerXEventListener(stage, Stage::DEACTIVATE, &InputManager::onDeactivate);
    // A touch screen may be plugged in at any time, so its events are always welcome.
    registerXEventListener(stage, Stage::TOUCH_BEGIN, &InputManager::onTouchBegin);
    registerXEventListener(stage, Stage::TOUCH_MOVE, &InputManager::onTouchMove);
    registerXEventListener(stage, Stage::TOUCH_END, &InputManager::onTouchEnd);
    registerXEventListener(stage, Stage::MOUSE_DOWN, &InputManager::onMouseDown);
    registerXEventListener(stage, Stage::MOUSE_UP, &InputManager::onMouseUp);
    registerXEventListener(stage, Stage::MOUSE_MOVE, &InputManager::onMouseMove);
    enableRightClick();
    registerXEventListener(stage, Stage::KEY_DOWN, &InputManager::onKey);
    registerXEventListener(stage, Stage::KEY_UP, &InputManager::onKey);
    finishTask();
}

void InputManager::enableRightClick(bool on) {
    for (const EventType type : {Stage::RIGHT_MOUSE_DOWN, Stage::RIGHT_MOUSE_UP}) {
        if (on) {
            registerXEventListener(Stage::instance(), type, &InputManager::onRightButton);
        } else {
            releaseXEventListener(Stage::instance(), type, &InputManager::onRightButton);
        }
    }
}

void InputManager::enableEvent(EventType type) {
    // Every kind of gesture is on from the start and stays on; only the wheel waits to be asked for.
    if (type == InputEvent::ZOOM_EVENT) {
        registerXEventListener(Stage::instance(), Stage::MOUSE_WHEEL, &InputManager::onMouseWheel);
    }
}

void InputManager::listenTo(EventType type, const Listener& listener) {
    if (listener) {
        addXEventListener(type, listener);
    }
    enableEvent(type);
}

std::int64_t InputManager::getLastGestureTime() const {
    return Utils::timer() - mLastGestureTime;
}

void InputManager::textInputLock() {
    if (++mTextInputLocks == 1) {
        enableRightClick(false);
    }
}

void InputManager::textInputUnlock() {
    if (mTextInputLocks > 0 && --mTextInputLocks == 0) {
        enableRightClick(true);
    }
}

void InputManager::onDeactivate() {
    mKeysDown.clear();
}

void InputManager::onKey(StageEvent& event) {
    const platform::WindowEvent& key = event.input();
    if (!mDefaultKeyHandling && (key.keyCode == platform::keys::MENU || key.keyCode == platform::keys::BACK)) {
        event.preventDefault();
        event.stop = true;
    }
    if (key.keyCode == platform::keys::F5) {
        BrowserUtil::instance().refresh();
    }
    const bool down = key.kind == platform::WindowEvent::Kind::KeyDown;
    // The press that a repeat belongs to may have gone to a text field that has closed since.
    // A release always counts: the player may have clicked into a text field while the key was down.
    const bool counts = !down || (!textInputLocked() && !key.repeat);
    if (counts && isKeyDown(key.keyCode) != down) {
        changeKey(key.keyCode, down);
    }
}

void InputManager::changeKey(std::uint32_t keyCode, bool down) {
    const auto send = [&](KeyEvent& event) {
        event.setKeyCode(keyCode);
        dispatchXEvent(event);
    };
    if (down) {
        send(mKeyDownEvent);
        mKeysDown.insert(keyCode);
        return;
    }
    send(mKeyUpEvent);
    mKeysDown.erase(keyCode);
    if (mKeysDown.empty()) {
        send(mKeysReleasedEvent);
    }
}

void InputManager::sendTouch(EventType type, Point position, bool buttonDown) {
    mTouchEvent.type = type;
    mTouchEvent.setPosition(position);
    mTouchEvent.setButtonDown(buttonDown);
    dispatchXEvent(mTouchEvent);
}

void InputManager::sendRelease(Point position) {
    sendTouch(InputEvent::TOUCH_FINISHED_EVENT, position, false);
    if (completesDoubleTap(position)) {
        sendTouch(InputEvent::DOUBLE_TOUCH_EVENT, position, true);
    }
    mLastReleaseTime = Utils::timer();
}

/// Two quick taps on one spot. The end of a drag or a pinch is no tap.
bool InputManager::completesDoubleTap(Point position) {
    const bool isTap = !mSeveralFingers && mSlideDistance < tapReach();
    const std::optional<Point> lastTap = std::exchange(mLastTap, isTap ? std::optional(position) : std::nullopt);
    const Point way = position - lastTap.value_or(position);
    return isTap && lastTap && soonAfterLastRelease() && std::hypot(way.x, way.y) < tapReach();
}

double InputManager::tapReach() {
    return TAP_REACH * Stage::instance().width();
}

void InputManager::sendZoom(double delta) {
    mZoomEvent.setDeltaZoom(delta);
    dispatchXEvent(mZoomEvent);
}

void InputManager::sendRotation(double degrees) {
    mRotationEvent.setDeltaRotation(degrees);
    dispatchXEvent(mRotationEvent);
}

void InputManager::slide(Point step) {
    mSlideDelta = mSlideDelta + step;
    mSlideDistance += std::fabs(step.x) + std::fabs(step.y);
    mSlideEvent.setDeltaSlide(step * SLIDE_PER_PIXEL);
    dispatchXEvent(mSlideEvent);
}

void InputManager::resetSlide() {
    mSlideDelta = {};
    mSlideDistance = 0;
}

void InputManager::noteGesture() {
    mGestureActive = true;
    mLastGestureTime = Utils::timer();
}

bool InputManager::soonAfterLastRelease() const {
    return mLastReleaseTime && Utils::timer() - *mLastReleaseTime < DOUBLE_TOUCH_MILLISECONDS;
}

} // namespace quellan
