#pragma once

#include <cmath>

namespace quellan::bake::map {

/// A place on the ground plane, or a step across it.
struct Spot {
    double x = 0;
    double z = 0;

    static Spot polar(double radians, double length) {
        return {length * std::cos(radians), length * std::sin(radians)};
    }

    Spot operator+(const Spot& other) const { return {x + other.x, z + other.z}; }
    Spot operator-(const Spot& other) const { return {x - other.x, z - other.z}; }
    Spot operator*(double factor) const { return {x * factor, z * factor}; }
    double length() const { return std::sqrt(x * x + z * z); }
    /// A quarter turn to the left.
    Spot sideways() const { return {-z, x}; }
};

inline double distance(const Spot& a, const Spot& b) {
    return (a - b).length();
}

inline double dot(const Spot& a, const Spot& b) {
    return a.x * b.x + a.z * b.z;
}

struct Circle {
    Spot centre;
    double radius = 0;
};

} // namespace quellan::bake::map
