// Finding the mesh node whose triangle lies nearest on a ray.

#include <cstddef>
#include <span>

#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/mesh/MeshData.h"

namespace quellan {
namespace {

constexpr double EPSILON = 0.000001;

/// The whole line counts, also behind the origin.
bool lineMeetsTriangle(const V3D& ray, const V3D& origin, const V3D& a, const V3D& b, const V3D& c) {
    const V3D p = cross(ray, c - a);
    const double det = dot(b - a, p);
    // det is near zero when the line runs parallel to the triangle's plane or the triangle has no
    // area. Both count as a miss, which also keeps the divisions below from a zero divisor.
    if (std::abs(det) < EPSILON) {
        return false;
    }
    const double u = dot(origin - a, p) / det;
    const double w = dot(ray, cross(origin - a, b - a)) / det;
    // u and w weigh b and c, and a gets the rest, 1 - u - w. Weights of 0.25 and 0.5 lie inside;
    // 0.75 and 0.5 add up to 1.25 and lie outside. A point on an edge counts as a hit.
    return u >= 0 && w >= 0 && u + w <= 1;
}

} // namespace

struct Mesh3D::HitTest {
    V3D ray;
    V3D origin;
    /// A triangle's depth is the distance to its first corner.
    double nearestDepth = 100000000;
    Mesh3D* nearest = nullptr;
};

Mesh3D* Mesh3D::testHit(const V3D& ray, const V3D& origin, bool accurate) {
    HitTest test{ray, origin};
    if (accurate) {
        findHit(test, M3D::IDENTITY);
    }
    return test.nearest;
}

void Mesh3D::findHit(HitTest& test, const M3D& parent) {
    // The node's own frame applies before its parent's. mLocalScale goes into corner alone, so
    // children do not inherit it.
    const M3D placement = mBase.transposedMatrix() * parent;
    for (int i = 0; i < numChildren(); ++i) {
        if (Mesh3D* child = meshChild(i)) {
            child->findHit(test, placement);
        }
    }
    if (!mMeshData) {
        return;
    }

    const std::span<const float> vertices = mMeshData->vertexData();
    const std::span<const std::uint16_t> indices = mMeshData->indexData();
    const auto corner = [&](std::size_t i) {
        const float* position = &vertices[indices[i] * MeshVertex::STRIDE];
        return placement.transformPoint(V3D{position[0], position[1], position[2]} * mLocalScale);
    };
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
        const V3D first = corner(i);
        const double depth = distance(test.origin, first);
        // Strictly less, so at equal depth the node found earlier stays, and children are searched
        // before their parent.
        if (depth < test.nearestDepth &&
            lineMeetsTriangle(test.ray, test.origin, first, corner(i + 1), corner(i + 2))) {
            test.nearestDepth = depth;
            test.nearest = this;
        }
    }
}

} // namespace quellan
