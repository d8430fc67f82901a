#pragma once

#include <algorithm>

namespace quellan {

struct Point {
    double x = 0;
    double y = 0;

    friend bool operator==(Point, Point) = default;
    friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
    friend Point operator*(Point a, double factor) { return {a.x * factor, a.y * factor}; }
};

/// An upright rectangle; y grows downward.
struct Rectangle {
    double x = 0;
    double y = 0;
    double width = 0;
    double height = 0;

    double right() const { return x + width; }
    double bottom() const { return y + height; }
    Point centre() const { return {x + width / 2, y + height / 2}; }
    bool isEmpty() const { return !(width > 0 && height > 0); }

    /// The left and top edges belong to the rectangle, the right and bottom ones do not.
    bool contains(Point point) const { return point.x >= x && point.x < right() && point.y >= y && point.y < bottom(); }

    friend bool operator==(const Rectangle&, const Rectangle&) = default;
};

/// What two rectangles share. Touching ones share their edge; ones that are apart give all zeros.
inline Rectangle intersect(const Rectangle& a, const Rectangle& b) {
    const double left = std::max(a.x, b.x);
    const double top = std::max(a.y, b.y);
    const double right = std::min(a.right(), b.right());
    const double bottom = std::min(a.bottom(), b.bottom());
    return left > right || top > bottom ? Rectangle() : Rectangle{left, top, right - left, bottom - top};
}

} // namespace quellan
