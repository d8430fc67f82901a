#pragma once

#include <cstdint>

#include "platform/window/Keys.h"
#include "system/events/XEvent.h"

namespace quellan {

/// A key's change from `InputManager`. The objects are reused, so a listener keeps no reference.
class KeyEvent final : public XEvent {
public:
    static constexpr EventType KEY_DOWN = "KeyDown";
    static constexpr EventType KEY_UP = "KeyUp";
    /// Follows the `KEY_UP` of the last held key.
    static constexpr EventType KEYS_RELEASED = "KeysReleased";

    explicit KeyEvent(EventType type, std::uint32_t keyCode = 0) : XEvent(type), mKeyCode(keyCode) {}

    /// One of `platform::keys`.
    std::uint32_t keyCode() const { return mKeyCode; }
    void setKeyCode(std::uint32_t keyCode) { mKeyCode = keyCode; }

private:
    std::uint32_t mKeyCode;
};

} // namespace quellan
