#pragma once

#include "system/basic/Singleton.h"
#include "system/clock/IClockObject.h"
#include "system/input/InputEvent.h"
#include "system/input/KeyEvent.h"
#include "system/input/TouchPoint.h"
#include "system/load/Task.h"

#include <cstdint>
#include <map>
#include <optional>
#include <set>

namespace quellan {

class StageEvent;

/// Turns the stage's raw touch, mouse and key events into `InputEvent`s and `KeyEvent`s. One finger or a drag slides;
/// two fingers, or a drag with Alt or the right button, turn and zoom. It knows nothing of the UI or the camera.
class InputManager final : public Task, public IClockObject, public Singleton<InputManager> {
public:
    /// Systems echo a touch as a mouse click, so the mouse buttons count only this many frames after one, and after
    /// the manager was made.
    static constexpr int FRAMES_OF_MOUSE_ECHO = 20;

    /// Starts listening to the stage, and sends `FINISHED_EVENT`.
    void init();
    void startTask() override { init(); }
    void update() override { ++mFrame; }

    void enableRightClick(bool on = true);
    /// Turns a kind of gesture on. The mouse wheel counts only once this was called for zoom.
    void enableEvent(EventType type);
    void listenTo(EventType type, const Listener& listener = {});
    /// Whether the menu and back keys keep what the platform does with them.
    void enableDefaultKeyHandling(bool on) { mDefaultKeyHandling = on; }

    bool isGestureActive() const { return mGestureActive; }
    /// Milliseconds since the last gesture step.
    std::int64_t getLastGestureTime() const;
    /// How far the pointer now is from where the press began, in pixels.
    Point getAsoluteSlideDelta() const { return mSlideDelta; }
    /// How far it has travelled since, along both axes together.
    double getAsoluteDelta() const { return mSlideDistance; }
    /// Where the mouse or the single finger last moved to.
    Point touchPosition() const { return mTouchPosition; }
    int getNumTouchPoints() const { return static_cast<int>(mTouchPoints.size()); }
    /// Whether a tap now makes a double one with the last.
    bool soonAfterLastRelease() const;
    bool isTouchDown() const { return mTouchDown || mMouseDown; }
    bool isRightMouseDown() const { return mRightMouseDown; }
    bool isKeyDown(std::uint32_t keyCode) const { return mKeysDown.contains(keyCode); }
    bool isAnyKeyDown() const { return !mKeysDown.empty(); }

    /// While any lock is held, keys and the right button are left to the text field.
    void textInputLock();
    void textInputUnlock();
    bool textInputLocked() const { return mTextInputLocks > 0; }

private:
    void setUp() override;

    void onDeactivate();
    void onKey(StageEvent& event);
    void changeKey(std::uint32_t keyCode, bool down);

    // InputManagerMouse.cpp
    void onMouseDown(StageEvent& event);
    void onMouseUp(StageEvent& event);
    void onMouseMove(StageEvent& event);
    void onMouseWheel(StageEvent& event);
    void onRightButton(StageEvent& event);
    void drag(Point step, bool turning);

    // InputManagerTouch.cpp
    void onTouchBegin(StageEvent& event);
    void onTouchMove(StageEvent& event);
    void onTouchEnd(StageEvent& event);
    void stepTouchGesture(bool afterBegin);
    void pinch(TouchPoint first, TouchPoint second);
    void slideFinger(TouchPoint finger);

    void sendTouch(EventType type, Point position, bool buttonDown);
    void sendRelease(Point position);
    bool completesDoubleTap(Point position);
    static double tapReach();
    void sendZoom(double delta);
    void sendRotation(double degrees);
    void slide(Point step);
    void resetSlide();
    void noteGesture();

    InputEvent mTouchEvent{InputEvent::TOUCH_EVENT};
    InputEvent mZoomEvent{InputEvent::ZOOM_EVENT};
    InputEvent mRotationEvent{InputEvent::ROTATION_EVENT};
    InputEvent mSlideEvent{InputEvent::SLIDE_EVENT};
    KeyEvent mKeyDownEvent{KeyEvent::KEY_DOWN};
    KeyEvent mKeyUpEvent{KeyEvent::KEY_UP};
    KeyEvent mKeysReleasedEvent{KeyEvent::KEYS_RELEASED};

    std::int64_t mFrame = 0;
    Point mTouchPosition;
    Point mSlideDelta;
    double mSlideDistance = 0;
    bool mGestureActive = false;
    std::int64_t mLastGestureTime = 0;
    std::optional<std::int64_t> mLastReleaseTime;

    bool mMouseDown = false;
    bool mRightMouseDown = false;
    bool mLastMoveWasDrag = false;
    Point mLastMousePosition;

    std::map<std::int64_t, TouchPoint> mTouchPoints;
    bool mTouchDown = false;
    bool mLastTouchWasBegin = false;
    bool mSeveralFingers = false; ///< since the screen was last free of fingers
    std::optional<Point> mLastTap;
    std::int64_t mTouchDownFrame = 0;
    std::int64_t mTouchUpFrame = 0;

    std::set<std::uint32_t> mKeysDown;
    int mTextInputLocks = 0;
    bool mDefaultKeyHandling = false;
};

} // namespace quellan
