#pragma once

#include <cstdint>
#include <vector>

namespace quellan {

/// A rectangle of ground vertices, numbered row after row along z, and the triangles between them.
struct GroundGrid {
    int firstX = 0;
    int firstZ = 0;
    int columns = 0;
    int rows = 0;

    /// The height field's vertices that cover the square around (x, z). Empty unless they span at least one cell.
    static GroundGrid around(double x, double z, double radius);
    /// How much further than its half side a square reaches along x and z once it is turned: from 1 to the root of 2.
    static double turnedReach(double degrees);

    int vertices() const { return columns * rows; }
    int triangles() const { return vertices() > 0 ? 2 * (columns - 1) * (rows - 1) : 0; }

    /// Calls `visit(x, z)` in the order of the numbering.
    template <class Visit>
    void forEachVertex(Visit visit) const {
        for (int row = 0; row < rows; ++row) {
            for (int column = 0; column < columns; ++column) {
                visit(firstX + column, firstZ + row);
            }
        }
    }

    /// Everything that lies on the ground lists its corners in this order, and so gets the terrain's very depth.
    void appendIndices(std::vector<std::uint16_t>& indices, int firstVertex = 0) const;
};

} // namespace quellan
