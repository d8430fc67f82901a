#include "support/Numbers.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <system_error>

#include "support/Text.h"

namespace quellan {
namespace {

/// Takes a number off the front of the text; NaN when there is none.
double takeNumber(std::string_view& text, bool allowHex) {
    const double sign = text.starts_with('-') ? -1 : 1;
    if (text.starts_with('-') || text.starts_with('+')) {
        text.remove_prefix(1);
    }
    if (constexpr std::string_view WORD = "Infinity"; text.starts_with(WORD)) {
        text.remove_prefix(WORD.size());
        return sign * INFINITE;
    }
    if (text.empty() || !(isDigit(text[0]) || text[0] == '.')) {
        return NOT_A_NUMBER;
    }

    double value = 0;
    std::from_chars_result result{};
    const char* end = text.data() + text.size();
    if (allowHex && (text.starts_with("0x") || text.starts_with("0X"))) {
        std::uint64_t whole = 0;
        result = std::from_chars(text.data() + 2, end, whole, 16);
        value = static_cast<double>(whole);
    } else {
        result = std::from_chars(text.data(), end, value);
    }
    text = {result.ptr, end};
    return result.ec == std::errc() ? sign * value : NOT_A_NUMBER;
}

} // namespace

double parseNumber(std::string_view text) {
    text = trim(text);
    if (text.empty()) {
        return 0;
    }
    const double value = takeNumber(text, true);
    return text.empty() ? value : NOT_A_NUMBER;
}

double parseLeadingNumber(std::string_view text) {
    text = trim(text);
    return takeNumber(text, false);
}

std::string numberToText(double value) {
    if (std::isnan(value)) {
        return "NaN";
    }
    if (std::isinf(value)) {
        return value < 0 ? "-Infinity" : "Infinity";
    }
    if (value == 0) {
        return "0";
    }
    const double size = std::fabs(value);
    const auto format = size >= 1e-6 && size < 1e21 ? std::chars_format::fixed : std::chars_format::scientific;
    char digits[64];
    return {digits, std::to_chars(digits, digits + sizeof digits, value, format).ptr};
}

std::string toFixed(double value, int decimals) {
    decimals = std::clamp(decimals, 0, 20);
    const double scale = std::pow(10.0, decimals);
    if (!std::isfinite(value * scale)) {
        return numberToText(value);
    }
    // Adding zero turns a negative zero into a positive one.
    return fmt::format("{:.{}f}", roundHalfUp(value * scale) / scale + 0.0, decimals);
}

} // namespace quellan
