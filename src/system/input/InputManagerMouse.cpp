// The input manager's handling of the mouse.

#include <utility>

#include "system/app/StageEvent.h"
#include "system/input/InputManager.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

// A drag of 100 pixels to the right turns by 36 degrees.
constexpr double DEGREES_PER_PIXEL = 0.36;
// Negative because y grows downwards: 10 pixels up is a step of -10 and zooms by +0.3.
constexpr double ZOOM_PER_PIXEL = -0.03;

} // namespace

void InputManager::onMouseDown(StageEvent& event) {
    // After a touch began in frame 100, presses up to frame 119 are dropped as echoes.
    if (mFrame - mTouchDownFrame < FRAMES_OF_MOUSE_ECHO) {
        return;
    }
    mMouseDown = true;
    mSeveralFingers = false;
    // Without this, a click right where a drag ended would still count as that drag.
    resetSlide();
    mLastMousePosition = event.input().position();
    mTouchEvent.setRightButtonDown(false);
    sendTouch(InputEvent::TOUCH_EVENT, event.input().position(), true);
}

void InputManager::onMouseUp(StageEvent& event) {
    // Measured from the finger's lift, since a long touch may have begun far more than 20 frames
    // ago.
    if (mFrame - mTouchUpFrame < FRAMES_OF_MOUSE_ECHO) {
        return;
    }
    mMouseDown = false;
    // The gesture ends before the release is sent, so listeners already see it as inactive.
    if (std::exchange(mGestureActive, false)) {
        mLastGestureTime = Utils::timer();
    }
    mTouchEvent.setRightButtonDown(false);
    sendRelease(event.input().position());
}

void InputManager::onMouseMove(StageEvent& event) {
    // While fingers are down, the touch handlers own the position and the slide.
    if (!mTouchPoints.empty()) {
        return;
    }
    const platform::WindowEvent& move = event.input();
    mTouchPosition = move.position();
    // A change between hovering and dragging starts the slide count afresh.
    if (std::exchange(mLastMoveWasDrag, move.buttonDown) != move.buttonDown) {
        resetSlide();
    }
    mTouchEvent.setDelta({});
    if (move.buttonDown && move.position() != mLastMousePosition) {
        drag(move.position() - mLastMousePosition, move.alt || mRightMouseDown);
    }
    mTouchEvent.setRightButtonDown(mRightMouseDown);
    sendTouch(InputEvent::TOUCH_MOVE_EVENT, move.position(), move.buttonDown);
    mLastMousePosition = move.position();
    // The event object is reused, so the step must not leak into the next press or release.
    mTouchEvent.setDelta({});
}

void InputManager::drag(Point step, bool turning) {
    if (turning) {
        sendRotation(DEGREES_PER_PIXEL * step.x);
        // The UI routes a zoom by its position, so it must not keep that of the last wheel step.
        mZoomEvent.setPosition(mTouchPosition);
        sendZoom(ZOOM_PER_PIXEL * step.y);
    } else {
        slide(step);
        // Only a slide fills the delta; while turning, the move event reports 0.
        mTouchEvent.setDelta(step);
    }
    noteGesture();
}

void InputManager::onMouseWheel(StageEvent& event) {
    mZoomEvent.setPosition(event.input().position());
    sendZoom(event.input().wheelDelta);
}

void InputManager::onRightButton(StageEvent& event) {
    mRightMouseDown = event.input().kind == platform::WindowEvent::Kind::RightMouseDown;
}

} // namespace quellan
