#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "system/math/Float3.h"
#include "system/math/M3D.h"

namespace quellan {

/// A vertex of a mesh, as the file and the GPU hold it.
struct MeshVertex {
    static constexpr int STRIDE = 11;

    Float3 position;
    float u = 0;
    float v = 0;
    Float3 tangent;
    Float3 normal;

    bool operator==(const MeshVertex&) const = default;
};
static_assert(sizeof(MeshVertex) == MeshVertex::STRIDE * sizeof(float));

/// An axis-aligned box in model units.
struct MeshBounds {
    V3D min;
    V3D max;

    bool operator==(const MeshBounds&) const = default;
};

/// Triangles with 16-bit indices, three to a triangle.
struct MeshGeometry {
    static constexpr std::size_t MAX_VERTICES = 65536;

    std::vector<MeshVertex> vertices;
    std::vector<std::uint16_t> indices;

    /// Adds a part under a transform; its directions are scaled along and not renormalised. Returns false, and adds
    /// nothing, when the indices could not address it.
    [[nodiscard]] bool append(std::span<const MeshVertex> partVertices, std::span<const std::uint16_t> partIndices,
                              const M3D& transform);

    /// Nothing without vertices.
    std::optional<MeshBounds> calcBounds() const;

    bool operator==(const MeshGeometry&) const = default;
};

} // namespace quellan
