#pragma once

#include <numbers>

/// Angles are in degrees at every interface of the engine; these convert right next to a sine or a cosine.
namespace quellan::MathUtil {

constexpr double RAD(double degrees) {
    return degrees * (std::numbers::pi / 180);
}
constexpr double DEG(double radians) {
    return radians * (180 / std::numbers::pi);
}

} // namespace quellan::MathUtil
