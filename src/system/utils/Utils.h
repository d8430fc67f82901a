#pragma once

// The frame's time, and small functions that the whole client shares.

#include <cmath>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <utility>

#include "support/Geometry.h"
#include "support/Numbers.h"
#include "support/Text.h"

namespace quellan {
class Random;
class Value;
} // namespace quellan

namespace quellan::Utils {

/// Refreshes `timer` and `localTime`. The clock does so at the start of each frame.
void update();
/// Milliseconds since the program started; one value holds for the whole frame. While an input event is handled, it is
/// when that happened, so that a press lasts as long as it did, however long the frames take.
std::int64_t timer();
/// Holds until the next refresh.
void setTimer(std::int64_t milliseconds);
/// Refreshes first: for long steps that time themselves.
std::int64_t freshTimer();
/// Seconds from an earlier `timer` value to the present one.
inline double secondsSince(double earlierTimer) {
    return (timer() - earlierTimer) / 1000;
}
/// The local wall-clock time in seconds since 1970; one value holds for the whole frame.
double localTime();

/// Uniform in [0, 1).
double random();
/// Makes `random` repeat a sequence.
void seedRandom(std::uint32_t seed);
/// A shared generator with the seed 0, which gives the same numbers in every run.
Random& rand();

inline double fLerp(double start, double end, double factor) {
    return start * (1 - factor) + end * factor;
}

/// Keeps the sign: -1.25 gives -0.25.
inline double frac(double value) {
    return value - std::trunc(value);
}

/// Unlike std::clamp, these allow `low` to exceed `high`.
inline double fClamp(double value, double low, double high) {
    return value < low ? low : value > high ? high : value;
}
inline int iClamp(int value, int low, int high) {
    return value < low ? low : value > high ? high : value;
}
inline double fSat(double value) {
    return fClamp(value, 0, 1);
}
inline int iSat(int value) {
    return iClamp(value, 0, 1);
}

/// Floored: -0.25 modulo 1 is 0.75.
inline double fmod(double value, double modulus) {
    const double quotient = value / modulus;
    return (quotient - std::floor(quotient)) * modulus;
}

/// The cubic with these factors, constant term first: every price and capacity curve is one. Missing factors are 0.
double polynom(double x, std::span<const double> factors);
double polynom(double x, const Value& factors);

/// The number with zeros in front, up to this many characters.
std::string ndigits(int value, int digits);

/// What follows the last dot, or all of a name without one.
std::string_view getExtension(std::string_view path);

/// An object with the records of a list, each under the value of its attribute. Later ones replace earlier ones.
Value mapToDic(const Value& list, std::string_view attribute = "id");

template <class List>
List& shuffleArray(List& list) {
    for (int i = static_cast<int>(std::size(list)) - 1; i > 0; --i) {
        std::swap(list[i], list[toInt(random() * (i + 1))]);
    }
    return list;
}

/// Shows a web address in the system's browser. Anything but http and https is refused.
void openURL(std::string_view url);

bool validMail(std::string_view text);

/// "2015-03-05T07:04:09-00:00" for a time in milliseconds since 1970, UTC.
std::string toW3CDTF(double epochMilliseconds);

using quellan::intersect;
using quellan::replaceAll;

} // namespace quellan::Utils
