// The input manager's handling of fingers.

#include <cmath>
#include <cstdint>
#include <iterator>

#include "system/app/Stage.h"
#include "system/input/InputManager.h"
#include "system/math/MathUtil.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

// Zoom sent for each pixel by which two fingers move apart: from 100 to 150 pixels gives 0.02 * 50
// = 1, and the way back gives -1.
constexpr double ZOOM_PER_PIXEL = 0.02;
/// A finger slides, rather than taps, once it has rested this long or steps further than a tap may.
constexpr std::uint32_t TAP_MILLISECONDS = 200;

double lengthOf(Point vector) {
    return std::hypot(vector.x, vector.y);
}

double degreesOf(Point vector) {
    return MathUtil::DEG(std::atan2(vector.y, vector.x));
}

} // namespace

void InputManager::onTouchBegin(StageEvent& event) {
    const platform::WindowEvent& touch = event.input();
    mTouchDownFrame = mFrame;
    mTouchDown = true;
    // A touch id that is still in the map gets a new point, so its lifetime and last step start
    // afresh.
    mTouchPoints.insert_or_assign(touch.touchId, TouchPoint(touch.touchId, touch.position()));
    mSeveralFingers = mTouchPoints.size() > 1;
    resetSlide();
    // The flag still tells of the previous touch here, since `stepTouchGesture` sets it only
    // below. When a second finger lands straight after the first, no second touch event goes out.
    if (!mLastTouchWasBegin) {
        sendTouch(InputEvent::TOUCH_EVENT, touch.position(), true);
    }
    stepTouchGesture(true);
}

void InputManager::onTouchMove(StageEvent& event) {
    const platform::WindowEvent& touch = event.input();
    const auto found = mTouchPoints.find(touch.touchId);
    if (found == mTouchPoints.end()) {
        return;
    }
    // Only one finger moves in an event. The others rest, or a pinch would count their last steps again.
    if (mTouchPoints.size() > 1) {
        // Setting a finger to where it already is makes its old position equal to the present one,
        // so its step becomes zero. The moving finger gets its real step afterwards.
        for (auto& [id, finger] : mTouchPoints) {
            finger.setPos(finger.position());
        }
    } else {
        mTouchPosition = touch.position();
    }
    found->second.setPos(touch.position());
    mTouchEvent.setDelta(found->second.delta());
    sendTouch(InputEvent::TOUCH_MOVE_EVENT, touch.position(), true);
    stepTouchGesture(false);
}

void InputManager::onTouchEnd(StageEvent& event) {
    const platform::WindowEvent& touch = event.input();
    mTouchUpFrame = mFrame;
    mTouchDown = false;
    // The finger must be gone before `stepTouchGesture`, which chooses the gesture by the number
    // of fingers left.
    mTouchPoints.erase(touch.touchId);
    sendRelease(touch.position());
    stepTouchGesture(false);
}

// Two or more fingers pinch, but only the first two in the map count. A single finger slides, and
// with none left the gesture ends.
void InputManager::stepTouchGesture(bool afterBegin) {
    mLastTouchWasBegin = afterBegin;
    const auto first = mTouchPoints.begin();
    if (mTouchPoints.size() > 1) {
        pinch(first->second, std::next(first)->second);
    } else if (mTouchPoints.size() == 1) {
        slideFinger(first->second);
    } else {
        mGestureActive = false;
        mTouchDown = false;
    }
}

void InputManager::pinch(TouchPoint first, TouchPoint second) {
    const Point before = first.oldPosition() - second.oldPosition();
    const Point after = first.position() - second.position();
    // `remainder` brings the turn into -180 to 180 degrees. From 179 to -179 the plain difference
    // is 358, which would be nearly a full turn; wrapped, it is -2.
    const double turn = std::remainder(degreesOf(before) - degreesOf(after), 360);
    if (turn != 0) {
        sendRotation(turn);
    }
    mZoomEvent.setPosition((first.position() + second.position()) * 0.5);
    sendZoom(ZOOM_PER_PIXEL * (lengthOf(after) - lengthOf(before)));
    noteGesture();
}

void InputManager::slideFinger(TouchPoint finger) {
    slide(finger.delta());
    mGestureActive = true;
    // A tap makes the gesture active too, but only a longer touch or a wider step updates the time
    // of the last gesture. The step is the latest one, not the whole way since touch down.
    if (finger.getLifeTime() > TAP_MILLISECONDS || finger.deltaLength() > tapReach()) {
        mLastGestureTime = Utils::timer();
    }
}

} // namespace quellan
