/*
 * Hands out queued events in the order they were posted, collecting new ones only when the queue
 * is empty.
 */
#include "platform/window/Window.h"

#include <utility>

namespace quellan::platform {

std::optional<WindowEvent> Window::nextEvent() {
    if (mEvents.empty()) {
        collectEvents();
    }
    if (mEvents.empty()) {
        return std::nullopt;
    }
    WindowEvent event = std::move(mEvents.front());
    mEvents.pop_front();
    return event;
}

} // namespace quellan::platform
