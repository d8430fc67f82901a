/*
 * Turns SDL's mouse, touch, key and text events into `WindowEvent`s. `translateInput` picks a
 * helper by the event's type; the helpers bring positions to window pixels, add the modifiers for
 * mouse and keys, and return nothing for input that has no counterpart. No state is kept here
 * between calls, so the window's metrics come in with each event. `ageOf` stands apart and works
 * on the raw X11 event.
 */
#include "platform/window/InputTranslation.h"

#include "platform/window/Keys.h"

#include <SDL.h>
#include <SDL_syswm.h>

#include <chrono>
#include <cstdint>

namespace quellan::platform {
namespace {

using Kind = WindowEvent::Kind;

struct KeyRow {
    SDL_Keycode symbol;
    std::uint32_t code;
};

// Searched before the runs in `keyCodeOf`. Several symbols may share a code: both shift keys give
// 16. Keypad 0 needs a row of its own because SDL numbers it after keypad 9, not before keypad 1.
constexpr KeyRow KEY_TABLE[] = {
    {SDLK_BACKSPACE, keys::BACKSPACE},
    {SDLK_TAB, keys::TAB},
    {SDLK_RETURN, keys::ENTER},
    {SDLK_KP_ENTER, keys::ENTER},
    {SDLK_LSHIFT, keys::SHIFT},
    {SDLK_RSHIFT, keys::SHIFT},
    {SDLK_LCTRL, keys::CONTROL},
    {SDLK_RCTRL, keys::CONTROL},
    {SDLK_LALT, keys::ALT},
    {SDLK_RALT, keys::ALT},
    {SDLK_CAPSLOCK, keys::CAPS_LOCK},
    {SDLK_ESCAPE, keys::ESCAPE},
    {SDLK_SPACE, keys::SPACE},
    {SDLK_PAGEUP, keys::PAGE_UP},
    {SDLK_PAGEDOWN, keys::PAGE_DOWN},
    {SDLK_END, keys::END},
    {SDLK_HOME, keys::HOME},
    {SDLK_LEFT, keys::LEFT},
    {SDLK_UP, keys::UP},
    {SDLK_RIGHT, keys::RIGHT},
    {SDLK_DOWN, keys::DOWN},
    {SDLK_INSERT, keys::INSERT},
    {SDLK_DELETE, keys::DELETE},
    {SDLK_KP_0, keys::NUMPAD_0},
    {SDLK_PLUS, keys::PLUS},
    {SDLK_EQUALS, keys::PLUS},
    {SDLK_KP_PLUS, keys::PLUS},
    {SDLK_MINUS, keys::MINUS},
    {SDLK_KP_MINUS, keys::MINUS},
    {SDLK_COMMA, keys::COMMA},
    {SDLK_PERIOD, keys::PERIOD},
    {SDLK_APPLICATION, keys::MENU},
    {SDLK_MENU, keys::MENU},
    {SDLK_AC_BACK, keys::BACK},
};

/// 0 for a key that has no code.
std::uint32_t keyCodeOf(const SDL_Keysym& key) {
    // Works only where SDL's values and our codes both rise by one from key to key: F5 lies 4
    // after F1, so it gives 112 + 4 = 116.
    const auto inRun = [](int value, int first, std::uint32_t firstCode) {
        return firstCode + static_cast<std::uint32_t>(value - first);
    };
    const SDL_Keycode symbol = key.sym;
    for (const KeyRow& row : KEY_TABLE) {
        if (row.symbol == symbol) {
            return row.code;
        }
    }
    // SDL names letter keys by their small letter, while our codes are the capitals: `SDLK_c` is 2
    // after `SDLK_a` and gives 'C'.
    if (symbol >= SDLK_a && symbol <= SDLK_z) {
        return inRun(symbol, SDLK_a, 'A');
    }
    if (symbol >= SDLK_0 && symbol <= SDLK_9) {
        return inRun(symbol, SDLK_0, '0');
    }
    if (symbol >= SDLK_F1 && symbol <= SDLK_F12) {
        return inRun(symbol, SDLK_F1, keys::F1);
    }
    if (symbol >= SDLK_KP_1 && symbol <= SDLK_KP_9) {
        return inRun(symbol, SDLK_KP_1, keys::NUMPAD_0 + 1);
    }
    // On a layout without Latin letters the shortcuts go by the key's place.
    if (symbol > SDLK_DELETE && key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z) {
        // The Cyrillic letter on the C key has a symbol above 127, so its scancode decides and
        // gives 'C'. An ASCII symbol in a letter's place, such as the semicolon on a Dvorak
        // layout, does not get here and is not mistaken for that letter.
        return inRun(key.scancode, SDL_SCANCODE_A, 'A');
    }
    return 0;
}

WindowEvent withModifiers(WindowEvent event, unsigned modifiers) {
    event.shift = (modifiers & KMOD_SHIFT) != 0;
    event.control = (modifiers & KMOD_CTRL) != 0;
    event.alt = (modifiers & KMOD_ALT) != 0;
    return event;
}

WindowEvent mouseEvent(Kind kind, int x, int y, const WindowMetrics& window) {
    // SDL reports the mouse in window units: x = 100 at 1.5 pixels per unit becomes 150. Its mouse
    // events carry no modifiers, so the current keyboard state is asked for.
    return withModifiers({.kind = kind, .x = x * window.pixelsPerUnit, .y = y * window.pixelsPerUnit},
                         SDL_GetModState());
}

std::optional<WindowEvent> translateButton(const SDL_MouseButtonEvent& button, const WindowMetrics& window) {
    const bool pressed = button.state == SDL_PRESSED;
    if (button.button == SDL_BUTTON_RIGHT) {
        return mouseEvent(pressed ? Kind::RightMouseDown : Kind::RightMouseUp, button.x, button.y, window);
    }
    // The middle and the extra buttons are dropped.
    if (button.button != SDL_BUTTON_LEFT) {
        return std::nullopt;
    }
    WindowEvent event = mouseEvent(pressed ? Kind::MouseDown : Kind::MouseUp, button.x, button.y, window);
    event.buttonDown = pressed;
    event.clicks = button.clicks;
    return event;
}

WindowEvent translateMotion(const SDL_MouseMotionEvent& motion, const WindowMetrics& window) {
    WindowEvent event = mouseEvent(Kind::MouseMove, motion.x, motion.y, window);
    // Taken from the state SDL sends with the motion, so a drag needs no memory of the press
    // before it.
    event.buttonDown = (motion.state & SDL_BUTTON_LMASK) != 0;
    return event;
}

std::optional<WindowEvent> translateWheel(const SDL_MouseWheelEvent& wheel, const WindowMetrics& window) {
    // A purely horizontal scroll ends here.
    if (wheel.preciseY == 0) {
        return std::nullopt;
    }
    WindowEvent event = mouseEvent(Kind::MouseWheel, wheel.mouseX, wheel.mouseY, window);
    // Fractions survive: half a notch gives 0.5 * 3 = 1.5.
    event.wheelDelta = wheel.preciseY * WindowEvent::WHEEL_NOTCH;
    return event;
}

std::optional<WindowEvent> translateFinger(Kind kind, const SDL_TouchFingerEvent& finger, const WindowMetrics& window) {
    // A touch pad's fingers are not on the screen; they already move the mouse.
    const SDL_TouchDeviceType type = SDL_GetTouchDeviceType(finger.touchId);
    if (type == SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE || type == SDL_TOUCH_DEVICE_INDIRECT_RELATIVE) {
        return std::nullopt;
    }
    // SDL gives fingers as fractions of the window, so they are scaled by its pixel size and not
    // by `pixelsPerUnit`: 0.25 of a width of 1280 is 320.
    return WindowEvent{.kind = kind,
                       .x = static_cast<double>(finger.x) * window.width,
                       .y = static_cast<double>(finger.y) * window.height,
                       .touchId = finger.fingerId};
}

std::optional<WindowEvent> translateKey(Kind kind, const SDL_KeyboardEvent& key) {
    const std::uint32_t code = keyCodeOf(key.keysym);
    if (code == 0) {
        return std::nullopt;
    }
    // The modifiers come from the key event itself and thus fit the moment of the key, even if the
    // keyboard has changed since.
    return withModifiers({.kind = kind, .keyCode = code, .repeat = key.repeat != 0}, key.keysym.mod);
}

} // namespace

std::optional<WindowEvent> translateInput(const SDL_Event& event, const WindowMetrics& window) {
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            return translateButton(event.button, window);
        case SDL_MOUSEMOTION:
            return translateMotion(event.motion, window);
        case SDL_MOUSEWHEEL:
            return translateWheel(event.wheel, window);
        case SDL_FINGERDOWN:
            return translateFinger(Kind::TouchBegin, event.tfinger, window);
        case SDL_FINGERMOTION:
            return translateFinger(Kind::TouchMove, event.tfinger, window);
        case SDL_FINGERUP:
            return translateFinger(Kind::TouchEnd, event.tfinger, window);
        case SDL_KEYDOWN:
            return translateKey(Kind::KeyDown, event.key);
        case SDL_KEYUP:
            return translateKey(Kind::KeyUp, event.key);
        case SDL_TEXTINPUT:
            return WindowEvent{.kind = Kind::TextInput, .text = event.text.text};
        case SDL_TEXTEDITING:
            return WindowEvent{.kind = Kind::TextComposition, .text = event.edit.text};
        default:
            return std::nullopt;
    }
}

std::int64_t ageOf(const SDL_SysWMmsg& systemEvent) {
    using namespace std::chrono;
    constexpr std::uint32_t LONGEST_FRAME_MS = 10'000;
    const XEvent& event = systemEvent.msg.x11.event;
    // The subsystem is tested first, because the union holds an X11 event only then. The range
    // runs from key and button events through pointer motion to entering and leaving a window.
    if (systemEvent.subsystem != SDL_SYSWM_X11 || event.type < KeyPress || event.type > LeaveNotify) {
        return 0;
    }
    // All of these types begin alike. The X server stamps them by this clock too, unless it runs on another machine.
    const auto now = duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count();
    // X time is a 32-bit count of milliseconds that wraps after about 49.7 days. Subtracting in 32
    // bits survives the wrap: a stamp of 4294967290 and a clock at 10 give 16.
    const auto age = static_cast<std::uint32_t>(now) - static_cast<std::uint32_t>(event.xkey.time);
    // A stamp slightly ahead of our clock wraps to an age of over four billion, and a server with
    // another clock gives some arbitrary one. Ages of ten seconds or more therefore count as
    // unknown.
    return age < LONGEST_FRAME_MS ? age : 0;
}

} // namespace quellan::platform
