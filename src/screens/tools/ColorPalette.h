#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace quellan {

class XDisplayObject;

/// The picture from which players pick the colours of avatars and guild emblems. It is loaded with the game.
namespace ColorPalette {

inline constexpr std::string_view FILE_NAME = "bitmap/ui_guild_colorpalette.png";

/// The 0xRRGGBB under the pointer, on an element that shows the palette. Nothing beside or between the colours.
std::optional<std::uint32_t> pick(XDisplayObject& palette);

} // namespace ColorPalette

} // namespace quellan
