#pragma once

#include "platform/Clock.h"
#include "support/Geometry.h"

#include <array>
#include <cstdint>
#include <string>

namespace quellan::platform {

/// One thing that happened to the window or on an input device. Only the fields that belong to
/// its kind are set. Positions are in pixels from the window's top-left corner.
struct WindowEvent {
    enum class Kind {
        MouseDown,
        MouseUp,
        MouseMove,
        MouseWheel,
        RightMouseDown,
        RightMouseUp,
        TouchBegin,
        TouchMove,
        TouchEnd,
        KeyDown,
        KeyUp,
        TextInput,       ///< finished characters
        TextComposition, ///< characters that an input method is still composing
        Resize,
        Activate,   ///< shown again
        Deactivate, ///< minimised or hidden; losing the focus is not enough
        FullScreen,
        FullScreenAccepted, ///< full screen was granted with keyboard input
        Acceleration,
        Attitude,
        Close,
    };

    static constexpr double WHEEL_NOTCH = 3;

    Kind kind = Kind::MouseMove;
    /// When it happened, by the machine's clock. That may be long before it is handled.
    std::int64_t time = Clock::current().milliseconds();
    double x = 0;
    double y = 0;
    bool buttonDown = false; ///< the primary button is held
    int clicks = 1;          ///< 2 for the second press of a double click
    double wheelDelta = 0;   ///< WHEEL_NOTCH for each notch away from the user
    std::int64_t touchId = 0;
    std::uint32_t keyCode = 0; ///< see Keys.h
    bool repeat = false;
    bool shift = false;
    bool control = false;
    bool alt = false;
    bool fullScreen = false;
    std::string text{};
    /// Acceleration: x, y and z in units of gravity. Attitude: azimuth, pitch and roll in radians.
    std::array<double, 3> axes{};

    Point position() const { return {x, y}; }
};

} // namespace quellan::platform
