/*
 * Formats a plane's four coefficients as labelled text.
 */
#include "system/math/Plane3D.h"

#include "support/Numbers.h"

namespace quellan {

std::string Plane3D::toString() const {
    return "Plane a:" + numberToText(a) + ", b:" + numberToText(b) + ", c:" + numberToText(c) +
           ", d:" + numberToText(d);
}

} // namespace quellan
