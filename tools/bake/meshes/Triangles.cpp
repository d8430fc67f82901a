#include "bake/meshes/Triangles.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <vector>

namespace quellan::bake {

namespace {

/// In cells: a face narrower than this is a bevel or a trim, and gets no pattern.
constexpr double NARROWEST = 0.36;
/// A face whose normal points further up than this is a roof.
constexpr double ROOF_SLOPE = 0.8;

struct Place {
    double x = 0;
    double y = 0;
};

/// A face laid flat: its size in model units, and its corners from (0, 0) at the top left to (1, 1).
struct Layout {
    V3D right;
    double width = 0;
    double height = 0;
    std::vector<Place> corners;
};

Layout layOutFacet(const Face& face) {
    const auto at = [&](int corner) { return face.corners[corner].position; };
    const V3D across = (at(0) - at(1) + at(3) - at(2)) / 2;
    const V3D along = (at(2) - at(1) + at(3) - at(0)) / 2;
    return {across.normalized(), across.length(), along.length(), {{1, 1}, {0, 1}, {0, 0}, {1, 0}}};
}

V3D longestEdge(const Face& face) {
    V3D longest;
    for (size_t i = 1; i < face.corners.size(); ++i) {
        const V3D edge = face.corners[i].position - face.corners[i - 1].position;
        longest = edge.sqrLength() > longest.sqrLength() * 1.001 ? edge : longest;
    }
    return longest;
}

Layout layOutFlat(const Face& face, const V3D& normal) {
    const V3D right = (std::abs(normal.y) > 0.999 ? longestEdge(face) : cross(normal, V3D::Y_AXIS)).normalized();
    const V3D down = cross(normal, right);
    Layout layout{right};
    for (const Corner& corner : face.corners) {
        layout.corners.push_back({dot(corner.position, right), dot(corner.position, down)});
    }
    const auto [left, farRight] = std::ranges::minmax(layout.corners, {}, &Place::x);
    const auto [top, bottom] = std::ranges::minmax(layout.corners, {}, &Place::y);
    layout.width = farRight.x - left.x;
    layout.height = bottom.y - top.y;
    for (Place& place : layout.corners) {
        place = {(place.x - left.x) / layout.width, (place.y - top.y) / layout.height};
    }
    return layout;
}

const Surface& surfaceFor(const Face& face, const V3D& normal, const Layout& layout, const SurfaceSheet& sheet,
                          double grain) {
    const Surface* surface = &sheet.surface(face.surface);
    if (!surface->top.empty() && std::abs(normal.y) > ROOF_SLOPE) {
        surface = &sheet.surface(surface->top);
    }
    const double narrowest = face.facet == Face::NOT_A_FACET ? std::min(layout.width, layout.height) : layout.height;
    const bool tooNarrow = narrowest < NARROWEST * surface->cell * grain;
    return surface->pattern && tooNarrow ? sheet.surface(surface->edge) : *surface;
}

/// The cells of a tile that a face shows.
struct Cells {
    double left, top, columns, rows;
};

Cells cellsFor(const Face& face, const V3D& normal, const Layout& layout, double cell) {
    constexpr double ALL = SurfaceSheet::CELLS;
    // The bottom row is shaded: it is the foot of a wall, and roofs and upper storeys of round shapes keep off it.
    const bool standing = std::abs(normal.y) < 0.3 && std::ranges::min(face.corners, {}, &Corner::rise).rise < 0.05;
    const double rows = std::clamp(std::round(layout.height / cell), 1.0, standing ? ALL : ALL - 1);
    const double top = standing ? ALL - rows : 0;

    if (face.facet != Face::NOT_A_FACET && layout.width < cell * 1.4) {
        const double columns = std::exp2(std::round(std::log2(layout.width / cell)));
        return {std::fmod(face.facet * columns, ALL - 1), top, columns, rows};
    }
    const double columns = std::clamp(std::round(layout.width / cell), 1.0, ALL);
    const V3D centre = face.centre();
    const double anywhere = std::floor(std::abs(centre.x * 3.1 + centre.y * 1.7 + centre.z * 5.3));
    return {std::fmod(anywhere, ALL - columns + 1), top, columns, rows};
}

std::vector<MeshVertex> verticesOf(const Face& face, const SurfaceSheet& sheet, double grain) {
    const V3D normal = face.areaNormal().normalized();
    const Layout layout = face.facet == Face::NOT_A_FACET ? layOutFlat(face, normal) : layOutFacet(face);
    const Surface& surface = surfaceFor(face, normal, layout, sheet, grain);
    const Cells cells = cellsFor(face, normal, layout, surface.cell * grain);

    std::vector<MeshVertex> vertices;
    for (size_t i = 0; i < face.corners.size(); ++i) {
        const Corner& corner = face.corners[i];
        const auto [u, v] = surface.pattern
                                ? SurfaceSheet::inPattern(surface, cells.left + layout.corners[i].x * cells.columns,
                                                          cells.top + layout.corners[i].y * cells.rows)
                                : SurfaceSheet::inPlain(surface, corner.rise);
        // A lamp faces the sky, where the sun always reaches it.
        vertices.push_back({Float3::from(corner.position), static_cast<float>(u), static_cast<float>(v),
                            Float3::from(surface.glows ? V3D::X_AXIS : layout.right),
                            Float3::from(surface.glows ? V3D::Y_AXIS : corner.normal)});
    }
    return vertices;
}

/// A fan of triangles around the first corner, without those that have no area.
std::vector<uint16_t> fanOf(const Face& face) {
    constexpr double NO_AREA = 1e-9;
    std::vector<uint16_t> indices;
    const V3D& hub = face.corners.front().position;
    for (uint16_t i = 1; i + 1u < face.corners.size(); ++i) {
        if (cross(face.corners[i].position - hub, face.corners[i + 1].position - hub).length() > NO_AREA) {
            indices.insert(indices.end(), {0, i, static_cast<uint16_t>(i + 1)});
        }
    }
    return indices;
}

} // namespace

MeshGeometry triangulate(const Solid& solid, const SurfaceSheet& sheet, double grain) {
    MeshGeometry geometry;
    for (const Face& face : solid.faces) {
        if (!geometry.append(verticesOf(face, sheet, grain), fanOf(face), M3D::IDENTITY)) {
            throw std::length_error("the model has too many vertices for one mesh");
        }
    }
    return geometry;
}

} // namespace quellan::bake
