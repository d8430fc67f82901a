#pragma once

// The alignment keywords of layouts: of elements, of text lines and of a list's direction.

#include <cstdint>
#include <string_view>

namespace quellan {

enum class XAlign : std::uint8_t { None, Left, Right, Top, Bottom, Center, Block, Vertical, Horizontal };

/// `None` for any word that is no keyword.
XAlign alignByName(std::string_view word);
std::string_view alignName(XAlign align);

} // namespace quellan
