#pragma once

// Conversions between reals, integers and text. None of them throws or depends on the C locale.

#include <cmath>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

namespace quellan {

/// "Not a number", which often stands for "unset".
inline constexpr double NOT_A_NUMBER = std::numeric_limits<double>::quiet_NaN();
inline constexpr double INFINITE = std::numeric_limits<double>::infinity();

/// The one way from a real to an integer: cuts toward zero, NaN and infinity give 0, overflow wraps.
inline int toInt(double value) {
    constexpr double WRAP = 4294967296.0;
    if (std::fabs(value) < WRAP) {
        return static_cast<int>(static_cast<std::int64_t>(value));
    }
    return std::isfinite(value) ? static_cast<int>(static_cast<std::int64_t>(std::fmod(value, WRAP))) : 0;
}

inline std::uint32_t toUint(double value) {
    return static_cast<std::uint32_t>(toInt(value));
}

/// Halves go up: 2.5 gives 3 and -2.5 gives -2.
inline double roundHalfUp(double value) {
    const double below = std::floor(value);
    return value - below >= 0.5 ? below + 1 : below;
}

inline int roundToInt(double value) {
    return toInt(roundHalfUp(value));
}

inline int floorToInt(double value) {
    return toInt(std::floor(value));
}

inline int ceilToInt(double value) {
    return toInt(std::ceil(value));
}

/// The whole text as a decimal or "0x" number, white space aside. Blank text is 0, anything else NaN.
double parseNumber(std::string_view text);

/// The decimal number that the text begins with ("50%" gives 50), or NaN.
double parseLeadingNumber(std::string_view text);

/// The shortest text that reads back as the value; whole numbers have no fraction or exponent.
std::string numberToText(double value);

/// The value with exactly this many decimals, halves rounded up.
std::string toFixed(double value, int decimals);

} // namespace quellan
