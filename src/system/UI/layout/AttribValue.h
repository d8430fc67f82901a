#pragma once

// The typing of attribute values, and the conversions with which elements take them.

#include <cstdint>
#include <optional>
#include <string_view>

#include "support/Geometry.h"
#include "support/Value.h"

namespace quellan {

/// A number, a rectangle (an array of four numbers), a truth value or else the text itself.
Value parseValue(std::string_view text);

/// 0 for anything but a number.
double attribNumber(const Value& value);

/// 0 for anything but a whole number of 32 bits.
std::uint32_t attribColor(const Value& value);

std::optional<Rectangle> attribRect(const Value& value);
Value rectAttrib(const Rectangle& rect);

} // namespace quellan
