/*
 * Joins parts into one indexed mesh and measures its box. append copies a part's vertices through
 * a transform and shifts its indices to where they landed; calcBounds grows a box vertex by
 * vertex.
 */
#include "system/gfx/mesh/MeshGeometry.h"

#include <algorithm>
#include <cstddef>

namespace quellan {

bool MeshGeometry::append(std::span<const MeshVertex> partVertices, std::span<const std::uint16_t> partIndices,
                          const M3D& transform) {
    const std::size_t base = vertices.size();
    // With 65000 vertices in place, 536 more still fit, the last at index 65535, and 537 do not.
    // The check comes before any change, so a refusal leaves the mesh as it was.
    if (base + partVertices.size() > MAX_VERTICES) {
        return false;
    }
    for (MeshVertex vertex : partVertices) {
        vertex.position = Float3::from(transform.transformPoint(vertex.position.toV3D()));
        vertex.tangent = Float3::from(transform.transformDirection(vertex.tangent.toV3D()));
        vertex.normal = Float3::from(transform.transformDirection(vertex.normal.toV3D()));
        vertices.push_back(vertex);
    }
    // An unfinished last triangle would shift all the corners that follow it.
    indices.resize((indices.size() + 2) / 3 * 3);
    for (const std::uint16_t index : partIndices) {
        // With 100 vertices before the part, its index 3 becomes 103.
        indices.push_back(static_cast<std::uint16_t>(base + index));
    }
    return true;
}

std::optional<MeshBounds> MeshGeometry::calcBounds() const {
    if (vertices.empty()) {
        return std::nullopt;
    }
    // Starts at the first vertex and not at zero, or the box of a mesh far from the origin would
    // reach back to it.
    V3D min = vertices.front().position.toV3D();
    V3D max = min;
    for (const MeshVertex& vertex : vertices) {
        const V3D p = vertex.position.toV3D();
        min.setTo(std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z));
        max.setTo(std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z));
    }
    return MeshBounds{min, max};
}

} // namespace quellan
