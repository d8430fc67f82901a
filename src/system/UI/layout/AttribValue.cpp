/*
 * Gives attribute text a type by trying the forms in a fixed order, number first and plain text
 * last, and converts typed values for elements, with 0 or nothing where the type does not fit.
 */
#include "system/UI/layout/AttribValue.h"

#include <algorithm>
#include <cmath>
#include <cstddef>

#include "support/Numbers.h"
#include "support/Text.h"

namespace quellan {
namespace {

constexpr std::size_t RECTANGLE_SIZE = 4;

Value parseRectangle(std::string_view text) {
    Value numbers = Value::array();
    for (const std::string_view piece : split(text, ",")) {
        numbers.push(parseNumber(piece));
    }
    return numbers;
}

} // namespace

Value parseValue(std::string_view text) {
    if (text.empty()) {
        return text;
    }
    if (const double number = parseNumber(text); !std::isnan(number)) {
        return number;
    }
    // Text that starts like a hexadecimal number but did not parse as a number above counts as 0,
    // not as text.
    if (text.starts_with("0x")) {
        return 0;
    }
    // Only the commas are counted, so a sentence with exactly three also becomes an array.
    if (std::ranges::count(text, ',') == RECTANGLE_SIZE - 1) {
        return parseRectangle(text);
    }
    if (text == "true" || text == "false") {
        return text == "true";
    }
    return text;
}

double attribNumber(const Value& value) {
    return value.isNumber() ? value.toNumber() : 0;
}

std::uint32_t attribColor(const Value& value) {
    const double number = attribNumber(value);
    // Comparing with the original number rejects whatever the conversion changed, such as a
    // fraction: 1.5 gives 0.
    const std::uint32_t color = toUint(number);
    return color == number ? color : 0;
}

std::optional<Rectangle> attribRect(const Value& value) {
    const auto numbers = value.items();
    if (numbers.size() != RECTANGLE_SIZE) {
        return std::nullopt;
    }
    return Rectangle{numbers[0].toNumber(), numbers[1].toNumber(), numbers[2].toNumber(), numbers[3].toNumber()};
}

Value rectAttrib(const Rectangle& rect) {
    return Value::array({rect.x, rect.y, rect.width, rect.height});
}

} // namespace quellan
