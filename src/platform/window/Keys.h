#pragma once

#include <cstdint>

/// The key codes that input events carry. Letters and digits have the code of their capital
/// ASCII character, so 'A' and '7' are key codes too.
namespace quellan::platform::keys {

inline constexpr std::uint32_t BACKSPACE = 8;
inline constexpr std::uint32_t TAB = 9;
inline constexpr std::uint32_t ENTER = 13;
inline constexpr std::uint32_t SHIFT = 16;
inline constexpr std::uint32_t CONTROL = 17;
inline constexpr std::uint32_t ALT = 18;
inline constexpr std::uint32_t CAPS_LOCK = 20;
inline constexpr std::uint32_t ESCAPE = 27;
inline constexpr std::uint32_t SPACE = 32;
inline constexpr std::uint32_t PAGE_UP = 33;
inline constexpr std::uint32_t PAGE_DOWN = 34;
inline constexpr std::uint32_t END = 35;
inline constexpr std::uint32_t HOME = 36;
inline constexpr std::uint32_t LEFT = 37;
inline constexpr std::uint32_t UP = 38;
inline constexpr std::uint32_t RIGHT = 39;
inline constexpr std::uint32_t DOWN = 40;
inline constexpr std::uint32_t INSERT = 45;
inline constexpr std::uint32_t DELETE = 46;
inline constexpr std::uint32_t NUMPAD_0 = 96;
inline constexpr std::uint32_t F1 = 112;
inline constexpr std::uint32_t F5 = 116;
inline constexpr std::uint32_t PLUS = 187;
inline constexpr std::uint32_t COMMA = 188;
inline constexpr std::uint32_t MINUS = 189;
inline constexpr std::uint32_t PERIOD = 190;
inline constexpr std::uint32_t MENU = 16777234;
inline constexpr std::uint32_t BACK = 16777238;

} // namespace quellan::platform::keys
