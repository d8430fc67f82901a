#pragma once

#include "platform/window/WindowEvent.h"
#include "system/events/XEvent.h"

namespace quellan {

/// The form in which the stage passes on what its window reports. It lasts only for the dispatch.
class StageEvent final : public XEvent {
public:
    StageEvent(EventType type, const platform::WindowEvent& input) : XEvent(type), mInput(input) {}

    const platform::WindowEvent& input() const { return mInput; }

    /// Keeps the platform from doing what it would do next.
    void preventDefault() { mDefaultPrevented = true; }
    bool defaultPrevented() const { return mDefaultPrevented; }

private:
    const platform::WindowEvent& mInput;
    bool mDefaultPrevented = false;
};

} // namespace quellan
