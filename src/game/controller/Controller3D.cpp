/*
 * Turns pointer events and held keys into camera events and never moves the camera itself. A press
 * stores its screen point, each drag step turns the way since then into an offset on the ground,
 * and the release decides whether it was a tap. mOldPoint and mDeltaDistance carry this state from
 * press to release. Keys take a separate path through update, once per clock step.
 */
#include "game/controller/Controller3D.h"

#include <cstdint>
#include <utility>

#include "platform/window/Keys.h"
#include "system/UI/XUIManager.h"
#include "system/UI/events/XUITouchEvent.h"
#include "system/clock/ClockManager.h"
#include "system/input/InputManager.h"
#include "system/math/Camera3D.h"

namespace quellan {
namespace {

namespace keys = platform::keys;

/// A press whose moves add up to less is still a tap.
constexpr double TAP_TOLERANCE = 1;
/// Per second, for each unit of the eye's height.
constexpr double PAN_SPEED = 1;
constexpr double SHIFT_PAN_FACTOR = 4;

struct KeyAction {
    std::uint32_t key;
    EventType event;
    double perSecond;
};
// The rates are multiplied by the step's seconds: PLUS held for 0.1 s changes the distance by -3.
constexpr KeyAction KEY_ACTIONS[] = {
    {keys::COMMA, Controller3D::ROTATE_EVENT, -180},
    {keys::PERIOD, Controller3D::ROTATE_EVENT, 180},
    {keys::PLUS, Controller3D::ZOOM_EVENT, -30},
    {keys::MINUS, Controller3D::ZOOM_EVENT, 30},
};

bool isHeld(std::uint32_t key) {
    return InputManager::instance().isKeyDown(key);
}

/// 1, -1, or 0 for both keys or neither.
double keyAxis(std::uint32_t positive, std::uint32_t negative) {
    return static_cast<int>(isHeld(positive)) - static_cast<int>(isHeld(negative));
}

} // namespace

void Controller3D::setUp() {
    XEventDispatcher::setUp();
    ClockManager::instance().addClockObject(this);
    registerXEventListener(InputManager::instance(), InputEvent::ROTATION_EVENT, &Controller3D::onRotation);

    XUIManager& ui = XUIManager::instance();
    registerXEventListener(ui, XUITouchEvent::TOUCH_ZOOM_OUTSIDE, &Controller3D::onZoom);
    registerXEventListener(ui, XUITouchEvent::DOUBLE_TOUCH_OUTSIDE, &Controller3D::onDoublePress);
    registerXEventListener(ui, XUITouchEvent::TOUCH_OUTSIDE, &Controller3D::onPress);
    registerXEventListener(ui, XUITouchEvent::TOUCH_MOVE_OUTSIDE, &Controller3D::onPointerMove);
    // Moves of both kinds share a handler, so a drag can go on over the interface. It can't start
    // there, since tracking begins only in onPress.
    registerXEventListener(ui, XUITouchEvent::TOUCH_MOVE, &Controller3D::onPointerMove);
    registerXEventListener(ui, XUITouchEvent::TOUCH_FINISHED, &Controller3D::onRelease);
}

V3D Controller3D::toScreenPoint(double canvasX, double canvasY) {
    const Rectangle& canvas = XUIManager::instance().bounds();
    // On a canvas 800 wide, x = 0 gives -1, 400 gives 0 and 600 gives 0.5.
    return {2 * canvasX / canvas.width - 1, 2 * canvasY / canvas.height - 1, 0};
}

V3D Controller3D::groundPoint(const Camera3D& camera, const V3D& screenPoint) {
    const V3D ray = camera.getRay(screenPoint.x, screenPoint.y);
    // Solves height + t * ray.y = 0 for t: from height 10 with ray.y = -0.5, t is 20. A level ray
    // gives a point that isn't finite, which dragTo rejects.
    return camera.pos + ray * (-camera.pos.y / ray.y);
}

void Controller3D::send(EventType type, const V3D& vector) {
    Controller3DEvent event(type, vector);
    dispatchXEvent(event);
}

void Controller3D::onPress(XUITouchEvent& event) {
    if (!isHeld(keys::SHIFT)) {
        // A press that has already moved starts at the tolerance, so its release can't count as a
        // tap.
        mDeltaDistance = event.moved ? TAP_TOLERANCE : 0;
        mOldPoint = toScreenPoint(event.mouseX, event.mouseY);
    }
}

void Controller3D::onPointerMove(XUITouchEvent& event) {
    const InputManager& input = InputManager::instance();
    if (isHeld(keys::SHIFT)) {
        return;
    }
    if (input.getNumTouchPoints() > 1) {
        // A second finger ends the drag and rules out the tap. Lifting it doesn't resume the drag;
        // that takes a new press.
        mOldPoint.reset();
    } else if (event.touchDown && !isHeld(keys::ALT) && !input.isRightMouseDown()) {
        dragTo(toScreenPoint(event.mouseX, event.mouseY));
    }
}

void Controller3D::dragTo(const V3D& screenPoint) {
    if (!mCamera || !mOldPoint || *mOldPoint == screenPoint) {
        return;
    }
    // Old minus new, so the ground follows the pointer: dragging from ground x = 3 to x = 5 moves
    // the target by -2. Both points are projected with the current camera, which may have moved
    // since the last step.
    const V3D offset = groundPoint(*mCamera, *mOldPoint) - groundPoint(*mCamera, screenPoint);
    // A pointer that is dragged out of the window can reach the horizon.
    if (offset.isFinite()) {
        move(offset);
        mOldPoint = screenPoint;
        mDeltaDistance += offset.length();
    }
}

void Controller3D::onRelease() {
    // Clears the point whatever follows, so later moves don't drag until the next press.
    const std::optional<V3D> point = std::exchange(mOldPoint, std::nullopt);
    if (point && mDeltaDistance < TAP_TOLERANCE && !isHeld(keys::SHIFT)) {
        send(TOUCH_EVENT, *point);
    }
}

void Controller3D::onDoublePress(XUITouchEvent& event) {
    send(DOUBLE_TOUCH_EVENT, {static_cast<double>(event.mouseX), static_cast<double>(event.mouseY), 0});
}

void Controller3D::onZoom(XUITouchEvent& event) {
    deltaZoom(-event.deltaZoom);
}

void Controller3D::onRotation(InputEvent& event) {
    dispatchSimpleXEvent(ROTATE_EVENT, event.getDeltaRotation());
}

void Controller3D::update() {
    const double seconds = ClockManager::instance().delta();
    for (const KeyAction& action : KEY_ACTIONS) {
        if (isHeld(action.key)) {
            dispatchSimpleXEvent(action.event, action.perSecond * seconds);
        }
    }
    if (mCamera) {
        panByKeys(seconds);
    }
}

void Controller3D::panByKeys(double seconds) {
    // Scales with the eye's height: at height 20, a step of 0.05 s pans by 1, or by 4 with SHIFT.
    const double step = seconds * (isHeld(keys::SHIFT) ? SHIFT_PAN_FACTOR : 1) * mCamera->pos.y * PAN_SPEED;
    // Flattened and normalized, so that a steep view neither slows the pan nor changes the
    // target's height.
    const V3D ahead = V3D{mCamera->fw.x, 0, mCamera->fw.z}.normalized();
    const V3D pan = (ahead * keyAxis(keys::UP, keys::DOWN) + mCamera->ri * keyAxis(keys::RIGHT, keys::LEFT)) * step;
    if (pan.length() > 0) {
        move(pan);
    }
}

} // namespace quellan
