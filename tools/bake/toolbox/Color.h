#pragma once

#include <algorithm>
#include <cstdint>

namespace quellan::bake {

/// A colour with straight alpha; 0 to 1 in each channel, cut to that range only when it is stored.
struct Color {
    double r = 0;
    double g = 0;
    double b = 0;
    double a = 1;

    static constexpr Color hex(uint32_t rgb, double alpha = 1) {
        return {(rgb >> 16 & 0xFF) / 255.0, (rgb >> 8 & 0xFF) / 255.0, (rgb & 0xFF) / 255.0, alpha};
    }
    static constexpr Color grey(double level, double alpha = 1) { return {level, level, level, alpha}; }

    /// Brighter or darker, with the same alpha.
    constexpr Color shaded(double factor) const { return {r * factor, g * factor, b * factor, a}; }
    constexpr Color withAlpha(double alpha) const { return {r, g, b, alpha}; }
};

constexpr double mix(double from, double to, double t) {
    return from + (to - from) * t;
}

constexpr Color mix(const Color& from, const Color& to, double t) {
    return {mix(from.r, to.r, t), mix(from.g, to.g, t), mix(from.b, to.b, t), mix(from.a, to.a, t)};
}

/// Eases from 0 at `from` to 1 at `to`; `to` may be the smaller.
constexpr double smoothStep(double from, double to, double value) {
    const double t = std::clamp((value - from) / (to - from), 0.0, 1.0);
    return t * t * (3 - 2 * t);
}

} // namespace quellan::bake
