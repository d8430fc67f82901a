#pragma once

#include <string_view>

#include "platform/Picture.h"

/// The pictures that are built into the client, because they are needed before anything can be loaded.
namespace quellan::EmbeddedAsset {

inline constexpr std::string_view LOGO_HD = "pictures/splash.jpg";
inline constexpr std::string_view LOGO_WATER = "pictures/logo.png";
inline constexpr std::string_view INFO = "pictures/info.png";
inline constexpr std::string_view WINDOW_ICON = "pictures/icon.png";
/// What every texture shows until it is ready.
inline constexpr std::string_view TEX = "pictures/standby.png";

struct Cursor {
    std::string_view name;
    std::string_view picture;
    int hotSpotX = 16;
    int hotSpotY = 16;
};

inline constexpr Cursor MOUSE_CURSOR_STANDARD{"standard", "cursors/standard.png"};
inline constexpr Cursor MOUSE_CURSOR_MOVE_VERTICAL{"move", "cursors/move_vertical.png"};
inline constexpr Cursor MOUSE_CURSOR_MOVE_HORIZONTAL{"moveHorizontal", "cursors/move_horizontal.png"};
inline constexpr Cursor MOUSE_CURSOR_BUTTON{"button", "cursors/button.png", 10, 8};
inline constexpr Cursor MOUSE_CURSOR_TEXT{"text", "cursors/text.png"};
inline constexpr Cursor MOUSE_CURSOR_HAND{"dragAvailable", "cursors/hand.png"};
inline constexpr Cursor MOUSE_CURSOR_HAND_CLOSED{"drag", "cursors/hand_closed.png"};

inline constexpr Cursor MOUSE_CURSORS[] = {
    MOUSE_CURSOR_STANDARD, MOUSE_CURSOR_MOVE_VERTICAL, MOUSE_CURSOR_MOVE_HORIZONTAL, MOUSE_CURSOR_BUTTON,
    MOUSE_CURSOR_TEXT,     MOUSE_CURSOR_HAND,          MOUSE_CURSOR_HAND_CLOSED,
};

/// Decodes one of the pictures above. It is empty when the program was linked without it.
platform::Picture picture(std::string_view name);

} // namespace quellan::EmbeddedAsset
