/*
 * Measures and transforms solids made of flat polygons. Area, volume and direction all follow from
 * the order of the corners, so whatever mirrors a solid must also reverse its faces.
 */
#include "bake/meshes/Solid.h"

#include <algorithm>
#include <utility>

namespace quellan::bake {

V3D Face::areaNormal() const {
    V3D sum;
    for (size_t i = 0; i < corners.size(); ++i) {
        // The parts that depend on the origin cancel out around the polygon. A unit square from
        // (0, 0) to (1, 1) sums to 0 + 1 + 1 + 0 = 2, twice its area.
        sum += cross(corners[i].position, corners[(i + 1) % corners.size()].position);
    }
    return sum;
}

V3D Face::centre() const {
    V3D sum;
    for (const Corner& corner : corners) {
        sum += corner.position;
    }
    return sum / static_cast<double>(corners.size());
}

// Corners 0 1 2 3 become 1 0 3 2, the same ring run backward. A face needs at least two corners
// here.
void Face::flip() {
    // Keeps the first edge first.
    std::swap(corners[0], corners[1]);
    std::reverse(corners.begin() + 2, corners.end());
}

Solid Solid::transformed(const M3D& transform) const {
    const V3D x = transform.transformDirection(V3D::X_AXIS);
    const V3D y = transform.transformDirection(V3D::Y_AXIS);
    const V3D z = transform.transformDirection(V3D::Z_AXIS);
    const bool mirrors = dot(cross(x, y), z) < 0;
    // These cross products keep normals at right angles to their faces under an uneven stretch:
    // with x doubled, (1, 1, 0) becomes (1, 2, 0). A mirroring reverses their sign, which is why
    // the normal is negated below.
    const M3D forNormals = M3D::fromBase(cross(y, z), cross(z, x), cross(x, y));

    Solid result = *this;
    for (Face& face : result.faces) {
        for (Corner& corner : face.corners) {
            corner.position = transform.transformPoint(corner.position);
            corner.normal = forNormals.transformDirection(mirrors ? -corner.normal : corner.normal).normalized();
        }
        if (mirrors) {
            face.flip();
        }
    }
    return result;
}

void Solid::add(const Solid& other) {
    faces.insert(faces.end(), other.faces.begin(), other.faces.end());
}

MeshBounds Solid::bounds() const {
    if (faces.empty()) {
        return {};
    }
    // Starts from a real corner, not from zero, so that the origin is not counted in.
    V3D min = faces.front().corners.front().position;
    V3D max = min;
    for (const Face& face : faces) {
        for (const Corner& corner : face.corners) {
            const V3D& p = corner.position;
            min.setTo(std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z));
            max.setTo(std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z));
        }
    }
    return {min, max};
}

double Solid::volume() const {
    double sum = 0;
    for (const Face& face : faces) {
        // Each face spans a pyramid to the origin with a third of area times height, and
        // areaNormal doubles the area, hence the 6. For a unit cube about the origin, six faces of
        // 0.5 * 2 give 6, and so 1.
        sum += dot(face.centre(), face.areaNormal());
    }
    return sum / 6;
}

} // namespace quellan::bake
