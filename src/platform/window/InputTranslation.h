#pragma once

#include "platform/window/WindowEvent.h"

#include <optional>

union SDL_Event;

namespace quellan::platform {

struct WindowMetrics {
    int width = 0; ///< in pixels
    int height = 0;
    double pixelsPerUnit = 1;
};

/// Our form of one of SDL's mouse, touch, key and text events; nothing for any other event.
std::optional<WindowEvent> translateInput(const SDL_Event& event, const WindowMetrics& window);

} // namespace quellan::platform
