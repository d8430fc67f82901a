#pragma once

#include "system/math/M3D.h"

namespace quellan {

/// The placement of one thing in the world: a position and three unit axes with `ri == cross(up, fw)`.
/// Whoever sets or blends the axes by hand calls `repair` afterwards.
struct Base3D {
    V3D fw = V3D::Z_AXIS;
    V3D up = V3D::Y_AXIS;
    V3D ri = V3D::X_AXIS;
    V3D pos;

    void identity() { *this = Base3D{}; }
    void identityOrientation() { *this = Base3D{.pos = pos}; }
    /// Leaves `ri` as it is.
    void setTo(const V3D& newFw, const V3D& newUp, const V3D& newPos) { *this = Base3D{newFw, newUp, ri, newPos}; }
    void moveAbsolute(const V3D& offset) { pos += offset; }

    /// Turns the axes; the position stays.
    void rotate(const V3D& axis, double degrees);
    /// Roll: a positive angle turns right toward up.
    void rotateFw(double degrees) { rotate(fw, degrees); }
    /// Turn: a positive angle turns forward toward right.
    void rotateUp(double degrees) { rotate(up, degrees); }
    /// Pitch: a positive angle tips forward down.
    void rotateRi(double degrees) { rotate(ri, degrees); }
    /// Starts from the identity orientation and turns about forward by x, then up by y, then right by z.
    void setRotation(const V3D& degrees);

    /// Makes the axes orthonormal again, keeping the direction of `fw`.
    void repair();

    /// The axes and the position in columns.
    M3D matrix() const { return transposedMatrix().transposed(); }
    /// The axes and the position in rows: the transform from the frame's space into its parent's.
    M3D transposedMatrix() const { return M3D::fromBase(ri, up, fw, pos); }

    /// Twelve 32-bit floats: pos, fw, up, ri.
    void read(ByteReader& stream);
    void write(ByteWriter& stream) const;
};

} // namespace quellan
