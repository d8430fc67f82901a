#pragma once

#include "platform/window/WindowEvent.h"

#include <cstdint>
#include <optional>

struct SDL_SysWMmsg;
union SDL_Event;

namespace quellan::platform {

struct WindowMetrics {
    int width = 0; ///< in pixels
    int height = 0;
    double pixelsPerUnit = 1;
};

/// Our form of one of SDL's mouse, touch, key and text events; nothing for any other event.
std::optional<WindowEvent> translateInput(const SDL_Event& event, const WindowMetrics& window);

/// How many milliseconds ago the window system's own event happened, whose translation SDL reports next. SDL itself
/// only knows when it came to fetch it. 0 where the window system does not tell.
std::int64_t ageOf(const SDL_SysWMmsg& systemEvent);

} // namespace quellan::platform
