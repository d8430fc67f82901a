/*
 * Transforms vectors in place, draws random ones and converts them to and from float streams and
 * text.
 */
#include "system/math/V3D.h"

#include "support/Bytes.h"
#include "support/Numbers.h"
#include "system/math/M3D.h"
#include "system/utils/Utils.h"

namespace quellan {

V3D& V3D::multiplyMatrix(const M3D& m, bool translate) {
    // The new vector is complete before it is assigned, so no component is computed from an
    // already changed one.
    return *this = translate ? m.transformPoint(*this) : m.transformDirection(*this);
}

V3D& V3D::rotate(const V3D& axis, double degrees) {
    return multiplyMatrix(M3D::createRotationMatrix(axis, degrees), false);
}

V3D& V3D::randomize() {
    // `w` keeps its value; a draw of 0.75 becomes 0.5.
    for (double* component : {&x, &y, &z}) {
        *component = Utils::random() * 2 - 1;
    }
    return *this;
}

// Separate statements fix the order x, y, z; `w` is not in the stream and stays as it was.
V3D& V3D::read(ByteReader& stream) {
    x = stream.read<float>();
    y = stream.read<float>();
    z = stream.read<float>();
    return *this;
}

// Components are narrowed to float, so a vector read back may differ slightly from the one
// written.
void V3D::write(ByteWriter& stream) const {
    for (const double component : {x, y, z}) {
        stream.write<float>(static_cast<float>(component));
    }
}

std::string V3D::toString() const {
    return "x: " + numberToText(x) + " y: " + numberToText(y) + " z: " + numberToText(z);
}

} // namespace quellan
