#pragma once

#include <cmath>
#include <string>

namespace quellan {

class ByteReader;
class ByteWriter;
struct M3D;

/// A point or a direction; y is up. Arithmetic and comparison use x, y and z only: `w` rides along for shader
/// constants, and the result of an operator has the `w` of its left operand.
struct V3D {
    double x = 0;
    double y = 0;
    double z = 0;
    double w = 0;

    static const V3D ZERO, X_AXIS, Y_AXIS, Z_AXIS, INV_X_AXIS, INV_Y_AXIS, INV_Z_AXIS;

    constexpr V3D& setTo(double newX, double newY, double newZ) {
        x = newX;
        y = newY;
        z = newZ;
        return *this;
    }

    constexpr V3D& operator+=(const V3D& v) { return setTo(x + v.x, y + v.y, z + v.z); }
    constexpr V3D& operator-=(const V3D& v) { return setTo(x - v.x, y - v.y, z - v.z); }
    constexpr V3D& operator*=(double f) { return setTo(x * f, y * f, z * f); }
    constexpr V3D operator+(const V3D& v) const { return {x + v.x, y + v.y, z + v.z, w}; }
    constexpr V3D operator-(const V3D& v) const { return {x - v.x, y - v.y, z - v.z, w}; }
    constexpr V3D operator*(double f) const { return {x * f, y * f, z * f, w}; }
    constexpr V3D operator/(double f) const { return {x / f, y / f, z / f, w}; }
    constexpr V3D operator-() const { return {-x, -y, -z, w}; }
    constexpr bool operator==(const V3D& v) const { return x == v.x && y == v.y && z == v.z; }

    constexpr double sqrLength() const { return x * x + y * y + z * z; }
    double length() const { return std::sqrt(sqrLength()); }
    bool isFinite() const { return std::isfinite(x) && std::isfinite(y) && std::isfinite(z); }

    /// A vector of length zero has no direction: its components become NaN.
    V3D normalized() const { return *this * (1 / length()); }
    V3D& normalize() { return *this = normalized(); }

    /// Transforms in place, as a point or (`translate` false) as a direction.
    V3D& multiplyMatrix(const M3D& m, bool translate = true);
    V3D& rotate(const V3D& axis, double degrees);
    /// Draws each component evenly from [-1, 1).
    V3D& randomize();

    /// Three 32-bit floats in the stream's byte order.
    V3D& read(ByteReader& stream);
    void write(ByteWriter& stream) const;
    std::string toString() const;
};

inline constexpr V3D V3D::ZERO{0, 0, 0};
inline constexpr V3D V3D::X_AXIS{1, 0, 0};
inline constexpr V3D V3D::Y_AXIS{0, 1, 0};
inline constexpr V3D V3D::Z_AXIS{0, 0, 1};
inline constexpr V3D V3D::INV_X_AXIS{-1, 0, 0};
inline constexpr V3D V3D::INV_Y_AXIS{0, -1, 0};
inline constexpr V3D V3D::INV_Z_AXIS{0, 0, -1};

constexpr V3D operator*(double f, const V3D& v) {
    return v * f;
}

constexpr double dot(const V3D& a, const V3D& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}

constexpr V3D cross(const V3D& a, const V3D& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

/// `f` is not clamped: beyond 0 and 1 the line goes on.
constexpr V3D lerp(const V3D& a, const V3D& b, double f) {
    return a * (1 - f) + b * f;
}

constexpr double sqrDistance(const V3D& a, const V3D& b) {
    return (a - b).sqrLength();
}

inline double distance(const V3D& a, const V3D& b) {
    return (a - b).length();
}

} // namespace quellan
