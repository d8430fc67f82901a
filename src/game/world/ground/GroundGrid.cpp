/*
 * Picks the height field's vertices around a point and lists the triangles between them, so that a
 * decal can reuse the terrain's own grid.
 */
#include "game/world/ground/GroundGrid.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "game/world/terrain/HeightField.h"
#include "support/Numbers.h"
#include "system/math/MathUtil.h"

namespace quellan {

GroundGrid GroundGrid::around(double x, double z, double radius) {
    constexpr double EDGE = HeightField::HALF_TILES;
    // Rounds outwards to whole vertices, then cuts at the field's edge: x 2.3 with radius 1.5
    // gives 0 to 4, five columns.
    const double left = std::max(std::floor(x - radius), -EDGE);
    const double right = std::min(std::ceil(x + radius), EDGE);
    const double near = std::max(std::floor(z - radius), -EDGE);
    const double far = std::min(std::ceil(z + radius), EDGE);
    // Written as a negation so that NaN ends up here too.
    if (!(left < right && near < far)) {
        return {};
    }
    return {toInt(left), toInt(near), toInt(right - left) + 1, toInt(far - near) + 1};
}

double GroundGrid::turnedReach(double degrees) {
    const double diagonal = MathUtil::RAD(degrees + 45);
    // Gives 1 at 0 degrees, about 1.37 at 30 and 1.41 at 45.
    return std::numbers::sqrt2 * std::max(std::abs(std::sin(diagonal)), std::abs(std::cos(diagonal)));
}

void GroundGrid::appendIndices(std::vector<std::uint16_t>& indices, int firstVertex) const {
    for (int row = 0; row + 1 < rows; ++row) {
        for (int column = 0; column + 1 < columns; ++column) {
            // Indices have 16 bits, so `firstVertex` plus the grid's vertices may not exceed
            // 65536.
            const int here = firstVertex + row * columns + column;
            const int beyond = here + columns;
            for (const int corner : {here + 1, here, beyond, here + 1, beyond, beyond + 1}) {
                indices.push_back(static_cast<std::uint16_t>(corner));
            }
        }
    }
}

} // namespace quellan
