#pragma once

#include <functional>
#include <vector>

#include "bake/toolbox/Image.h"

namespace quellan::bake::ground {

/// A square of ground seen from above, on which solids are set to make a sprite and its normal map. Places and heights
/// are measured in widths of the square, from its top left.
class Diorama {
public:
    static constexpr int SIZE = 240;

    struct Point {
        double height = 0;
        Color color{0, 0, 0, 0};
    };
    /// Asked with offsets from the centre, -1 to 1 across the radius.
    using Shape = std::function<Point(double dx, double dy)>;

    /// Adds the shape where it rises above what is there.
    void addSolid(double u, double v, double radius, const Shape& shape);
    /// Makes the shape the ground itself, which casts no shadow.
    void setGround(const Shape& shape);

    Image colors() const;
    Image normals() const;

private:
    /// Solids are drawn finer than the sprite, to smooth their edges.
    static constexpr int FINE = 2 * SIZE;

    const Point& at(double u, double v) const;
    double shadow(double u, double v) const;

    std::vector<Point> mPoints = std::vector<Point>(FINE * FINE);
    bool mHasSolids = false;
};

} // namespace quellan::bake::ground
