#pragma once

#include <array>

#include "system/math/V3D.h"

namespace quellan {

/// A 4 x 4 matrix for row vectors, the identity by default: `mij` is row i, column j. Rows 1 to 3 are the images of
/// the axes and row 4 is the translation. In `a * b`, a acts first; so to append is to act last, to prepend first.
/// A positive angle (degrees) about an axis of unit length turns a vector v toward `cross(axis, v)`.
struct M3D {
    // Column by column, which is also the order in files and in shader constants.
    double m11 = 1, m21 = 0, m31 = 0, m41 = 0;
    double m12 = 0, m22 = 1, m32 = 0, m42 = 0;
    double m13 = 0, m23 = 0, m33 = 1, m43 = 0;
    double m14 = 0, m24 = 0, m34 = 0, m44 = 1;

    static const M3D IDENTITY;

    [[nodiscard]] static constexpr M3D createTranslationMatrix(double x, double y, double z) {
        return {.m41 = x, .m42 = y, .m43 = z};
    }
    [[nodiscard]] static constexpr M3D createScaleMatrix(double sx, double sy, double sz) {
        return {.m11 = sx, .m22 = sy, .m33 = sz};
    }
    [[nodiscard]] static M3D createRotationMatrix(const V3D& axis, double degrees);
    /// The four vectors become the rows as they are: nothing is normalised.
    [[nodiscard]] static constexpr M3D fromBase(const V3D& x, const V3D& y, const V3D& z, const V3D& pos = {}) {
        return {x.x, y.x, z.x, pos.x, x.y, y.y, z.y, pos.y, x.z, y.z, z.z, pos.z, 0, 0, 0, 1};
    }

    M3D& identity() { return *this = M3D{}; }
    void setBase(const V3D& x, const V3D& y, const V3D& z) { *this = fromBase(x, y, z); }
    void setBase(const V3D& x, const V3D& y) { setBase(x, y, cross(x, y)); }

    M3D operator*(const M3D& b) const;
    M3D& operator*=(const M3D& m) { return *this = *this * m; }
    bool operator==(const M3D&) const = default;

    M3D& prepend(const M3D& m) { return *this = m * *this; }
    M3D& appendTranslation(double x, double y, double z) { return *this *= createTranslationMatrix(x, y, z); }
    M3D& appendRotation(const V3D& axis, double degrees) { return *this *= createRotationMatrix(axis, degrees); }
    M3D& appendScale(double sx, double sy, double sz) { return *this *= createScaleMatrix(sx, sy, sz); }
    M3D& prependScale(double sx, double sy, double sz) { return prepend(createScaleMatrix(sx, sy, sz)); }
    M3D& scale(double sx, double sy, double sz) { return appendScale(sx, sy, sz); }
    M3D& translate(const V3D& v) { return appendTranslation(v.x, v.y, v.z); }
    M3D& translateXYZ(double x, double y, double z) { return appendTranslation(x, y, z); }

    /// These three read columns: on a view matrix they are the camera's axes in the world.
    constexpr V3D getRight() const { return {m11, m21, m31}; }
    constexpr V3D getUp() const { return {m12, m22, m32}; }
    constexpr V3D getFw() const { return {m13, m23, m33}; }
    constexpr V3D getPos() const { return {m41, m42, m43}; }

    /// Neither uses the fourth column, so there is no perspective division; `w` is kept.
    constexpr V3D transformDirection(const V3D& v) const {
        return {dot(v, getRight()), dot(v, getUp()), dot(v, getFw()), v.w};
    }
    constexpr V3D transformPoint(const V3D& v) const { return transformDirection(v) + getPos(); }

    double det() const;
    [[nodiscard]] M3D transposed() const;
    /// A singular matrix gives infinities and NaN.
    [[nodiscard]] M3D inverted() const;
    M3D& transpose() { return *this = transposed(); }
    M3D& invert() { return *this = inverted(); }

    /// The sixteen values column by column: four shader registers.
    std::array<float, 16> toFloats() const;
    /// The same sixteen floats in the stream's byte order.
    void read(ByteReader& stream);
    void write(ByteWriter& stream) const;
};

inline constexpr M3D M3D::IDENTITY{};

/// The sixteen entries column by column, for code that treats them all alike.
inline constexpr std::array M3D_ENTRIES{&M3D::m11, &M3D::m21, &M3D::m31, &M3D::m41, &M3D::m12, &M3D::m22,
                                        &M3D::m32, &M3D::m42, &M3D::m13, &M3D::m23, &M3D::m33, &M3D::m43,
                                        &M3D::m14, &M3D::m24, &M3D::m34, &M3D::m44};

} // namespace quellan
