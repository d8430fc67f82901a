/*
 * Computes rotations, products, determinants and inverses of 4 x 4 matrices and moves matrices to
 * and from floats. The determinant and the inverse share one set of 2 x 2 minors, taken from the
 * upper and the lower pair of rows, so that no product of two entries is worked out twice. The
 * positional initialiser in `transposed`, the array from `toFloats` and the loops over the stream
 * all rely on the column-by-column order in which the struct declares its entries.
 */
#include "system/math/M3D.h"

#include <cmath>

#include "support/Bytes.h"
#include "system/math/MathUtil.h"

namespace quellan {
namespace {

/// The six 2 x 2 minors of rows 1 and 2 (`top`) and of rows 3 and 4 (`low`), named by their columns.
struct Minors {
    explicit Minors(const M3D& m)
        : top12(m.m11 * m.m22 - m.m12 * m.m21),
          top13(m.m11 * m.m23 - m.m13 * m.m21),
          top14(m.m11 * m.m24 - m.m14 * m.m21),
          top23(m.m12 * m.m23 - m.m13 * m.m22),
          top24(m.m12 * m.m24 - m.m14 * m.m22),
          top34(m.m13 * m.m24 - m.m14 * m.m23),
          low12(m.m31 * m.m42 - m.m32 * m.m41),
          low13(m.m31 * m.m43 - m.m33 * m.m41),
          low14(m.m31 * m.m44 - m.m34 * m.m41),
          low23(m.m32 * m.m43 - m.m33 * m.m42),
          low24(m.m32 * m.m44 - m.m34 * m.m42),
          low34(m.m33 * m.m44 - m.m34 * m.m43) {}

    // Expands along the first two rows: each upper minor meets the lower minor of the two
    // remaining columns, such as 13 with 24. The sign is negative where the two column numbers add
    // up to an even number, which is the case for 13 and 24.
    double determinant() const {
        return top12 * low34 - top13 * low24 + top14 * low23 + top23 * low14 - top24 * low13 + top34 * low12;
    }

    double top12, top13, top14, top23, top24, top34;
    double low12, low13, low14, low23, low24, low34;
};

} // namespace

// Rodrigues' formula, with each row the image of one axis. For 90 degrees about y, c is 0 and s is
// 1 up to rounding, so row 3 becomes (1, 0, 0): z turns to x. An axis that is not of unit length
// gives a matrix that is no pure rotation.
M3D M3D::createRotationMatrix(const V3D& axis, double degrees) {
    const double c = std::cos(MathUtil::RAD(degrees));
    const double s = std::sin(MathUtil::RAD(degrees));
    const double t = 1 - c;
    const double x = axis.x, y = axis.y, z = axis.z;
    const V3D row1{t * x * x + c, t * x * y + s * z, t * x * z - s * y};
    const V3D row2{t * x * y - s * z, t * y * y + c, t * y * z + s * x};
    const V3D row3{t * x * z + s * y, t * y * z - s * x, t * z * z + c};
    return fromBase(row1, row2, row3);
}

// Entry ij is row i of this matrix times column j of `b`. The result is a separate value, so `*=`
// and `prepend` may assign it to one of their operands.
M3D M3D::operator*(const M3D& b) const {
    return {
        .m11 = m11 * b.m11 + m12 * b.m21 + m13 * b.m31 + m14 * b.m41,
        .m21 = m21 * b.m11 + m22 * b.m21 + m23 * b.m31 + m24 * b.m41,
        .m31 = m31 * b.m11 + m32 * b.m21 + m33 * b.m31 + m34 * b.m41,
        .m41 = m41 * b.m11 + m42 * b.m21 + m43 * b.m31 + m44 * b.m41,
        .m12 = m11 * b.m12 + m12 * b.m22 + m13 * b.m32 + m14 * b.m42,
        .m22 = m21 * b.m12 + m22 * b.m22 + m23 * b.m32 + m24 * b.m42,
        .m32 = m31 * b.m12 + m32 * b.m22 + m33 * b.m32 + m34 * b.m42,
        .m42 = m41 * b.m12 + m42 * b.m22 + m43 * b.m32 + m44 * b.m42,
        .m13 = m11 * b.m13 + m12 * b.m23 + m13 * b.m33 + m14 * b.m43,
        .m23 = m21 * b.m13 + m22 * b.m23 + m23 * b.m33 + m24 * b.m43,
        .m33 = m31 * b.m13 + m32 * b.m23 + m33 * b.m33 + m34 * b.m43,
        .m43 = m41 * b.m13 + m42 * b.m23 + m43 * b.m33 + m44 * b.m43,
        .m14 = m11 * b.m14 + m12 * b.m24 + m13 * b.m34 + m14 * b.m44,
        .m24 = m21 * b.m14 + m22 * b.m24 + m23 * b.m34 + m24 * b.m44,
        .m34 = m31 * b.m14 + m32 * b.m24 + m33 * b.m34 + m34 * b.m44,
        .m44 = m41 * b.m14 + m42 * b.m24 + m43 * b.m34 + m44 * b.m44,
    };
}

double M3D::det() const {
    return Minors(*this).determinant();
}

M3D M3D::transposed() const {
    // The initialiser fills the columns one after another, so handing it the rows in turn swaps
    // rows and columns.
    return {m11, m12, m13, m14, m21, m22, m23, m24, m31, m32, m33, m34, m41, m42, m43, m44};
}

M3D M3D::inverted() const {
    // The transposed cofactors divided by the determinant. Columns 1 and 2 of the result leave out
    // row 1 or 2 of the source and so need the lower minors; columns 3 and 4 need the upper ones.
    // For a translation by x = 5, low13 is -5 and the determinant 1, so m41 becomes -5.
    const Minors n(*this);
    const double r = 1 / n.determinant();
    return {
        .m11 = (m22 * n.low34 - m23 * n.low24 + m24 * n.low23) * r,
        .m21 = (m21 * n.low34 - m23 * n.low14 + m24 * n.low13) * -r,
        .m31 = (m21 * n.low24 - m22 * n.low14 + m24 * n.low12) * r,
        .m41 = (m21 * n.low23 - m22 * n.low13 + m23 * n.low12) * -r,
        .m12 = (m12 * n.low34 - m13 * n.low24 + m14 * n.low23) * -r,
        .m22 = (m11 * n.low34 - m13 * n.low14 + m14 * n.low13) * r,
        .m32 = (m11 * n.low24 - m12 * n.low14 + m14 * n.low12) * -r,
        .m42 = (m11 * n.low23 - m12 * n.low13 + m13 * n.low12) * r,
        .m13 = (m42 * n.top34 - m43 * n.top24 + m44 * n.top23) * r,
        .m23 = (m41 * n.top34 - m43 * n.top14 + m44 * n.top13) * -r,
        .m33 = (m41 * n.top24 - m42 * n.top14 + m44 * n.top12) * r,
        .m43 = (m41 * n.top23 - m42 * n.top13 + m43 * n.top12) * -r,
        .m14 = (m32 * n.top34 - m33 * n.top24 + m34 * n.top23) * -r,
        .m24 = (m31 * n.top34 - m33 * n.top14 + m34 * n.top13) * r,
        .m34 = (m31 * n.top24 - m32 * n.top14 + m34 * n.top12) * -r,
        .m44 = (m31 * n.top23 - m32 * n.top13 + m33 * n.top12) * r,
    };
}

// Must list the entries in the order of `M3D_ENTRIES`, because `write` sends this array and `read`
// fills the entries by that table.
std::array<float, 16> M3D::toFloats() const {
    const auto f = [](double value) { return static_cast<float>(value); };
    return {f(m11), f(m21), f(m31), f(m41), f(m12), f(m22), f(m32), f(m42),
            f(m13), f(m23), f(m33), f(m43), f(m14), f(m24), f(m34), f(m44)};
}

void M3D::read(ByteReader& stream) {
    for (const auto entry : M3D_ENTRIES) {
        this->*entry = stream.read<float>();
    }
}

void M3D::write(ByteWriter& stream) const {
    for (const float value : toFloats()) {
        stream.write<float>(value);
    }
}

} // namespace quellan
