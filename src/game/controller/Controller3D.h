#pragma once

#include <memory>
#include <optional>
#include <utility>

#include "support/Geometry.h"
#include "system/basic/Singleton.h"
#include "system/clock/IClockObject.h"
#include "system/events/XEventDispatcher.h"
#include "system/math/V3D.h"

namespace quellan {

class Camera3D;
class InputEvent;
struct XUITouchEvent;

/// A tap, a double tap or a move of `Controller3D`.
struct Controller3DEvent : XEvent {
    Controller3DEvent(EventType eventType, const V3D& value) : XEvent(eventType), vector(value) {}

    V3D vector;
};

/// Turns the presses, drags, gestures and keys that the interface has no use for into camera events. The game mode in
/// front applies them to its scene.
class Controller3D : public XEventDispatcher, public IClockObject, public Singleton<Controller3D> {
public:
    /// A `Controller3DEvent` with the screen point, from -1 to 1.
    static constexpr EventType TOUCH_EVENT = "controller3DTouch";
    /// A `Controller3DEvent` with the point on the interface's canvas.
    static constexpr EventType DOUBLE_TOUCH_EVENT = "controller3DDoubleTouch";
    /// A `Controller3DEvent` with an offset for the camera's target.
    static constexpr EventType MOVE_EVENT = "controller3DMove";
    /// The data is the change of the camera's distance.
    static constexpr EventType ZOOM_EVENT = "controller3DZoom";
    /// The data is degrees about the vertical.
    static constexpr EventType ROTATE_EVENT = "controller3DRotate";
    /// Asks for the home heading.
    static constexpr EventType ZOOM_RESET_EVENT = "controller3DZoomReset";
    static constexpr EventType POS_RESET_EVENT = "controller3DPosReset";

    /// From the interface's canvas to -1 to 1, with y downward.
    static V3D toScreenPoint(double canvasX, double canvasY);
    /// Where the line of sight through a screen point meets the plane y = 0.
    static V3D groundPoint(const Camera3D& camera, const V3D& screenPoint);

    /// That of the scene in front. Without one nothing pans.
    void setCamera(std::shared_ptr<Camera3D> camera) { mCamera = std::move(camera); }

    void move(const V3D& offset) { send(MOVE_EVENT, offset); }
    void deltaZoom(double distance) { dispatchSimpleXEvent(ZOOM_EVENT, distance); }
    void resetPosZoom() { dispatchSimpleXEvent(POS_RESET_EVENT); }
    void resetZoom() { dispatchSimpleXEvent(ZOOM_RESET_EVENT); }

    /// Acts on the held keys.
    void update() override;

protected:
    void setUp() override;

private:
    void send(EventType type, const V3D& vector);
    void onPress(XUITouchEvent& event);
    void onPointerMove(XUITouchEvent& event);
    void dragTo(const V3D& screenPoint);
    void onRelease();
    void onDoublePress(XUITouchEvent& event);
    void onZoom(XUITouchEvent& event);
    void onRotation(InputEvent& event);
    void panByKeys(double seconds);

    std::shared_ptr<Camera3D> mCamera;
    /// The screen point of the last press or drag step; none while no press is tracked.
    std::optional<V3D> mOldPoint;
    /// The length of all moves since the press.
    double mDeltaDistance = 0;
};

} // namespace quellan
