#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

#include "game/world/terrain/TerrainVertex.h"
#include "support/Bytes.h"

namespace quellan {

/// The planet's ground: a vertex for every whole x and z from -512 to 512. The records are used where they lie in a
/// buffer, normally the inflated map file, and never change. A field without records is flat at height 0.
class HeightField {
public:
    static constexpr int MAX_TILES = 1024;
    static constexpr int NUM_TILES = MAX_TILES;
    static constexpr int HALF_TILES = NUM_TILES / 2;
    static constexpr int NUM_VERTICES = NUM_TILES + 1;
    static constexpr std::size_t BYTE_SIZE = sizeof(TerrainVertex) * NUM_VERTICES * NUM_VERTICES;

    /// Throws `FormatError` unless all the records lie within the buffer.
    void setByteArray(std::shared_ptr<const Bytes> buffer, std::size_t offset = 0);
    /// The records in their order: x runs fastest, from (-512, -512) on.
    void setVertices(const std::vector<TerrainVertex>& vertices);

    const std::shared_ptr<const Bytes>& byteArray() const { return mByteArray; }
    std::size_t byteArrayOffset() const { return mByteArrayOffset; }

    /// Where the record of a vertex on the grid begins in the buffer.
    std::size_t getIdx(int x, int z) const {
        return mByteArrayOffset + sizeof(TerrainVertex) * ((x + HALF_TILES) + (z + HALF_TILES) * NUM_VERTICES);
    }

    /// Off the grid, the nearest vertex of its edge.
    TerrainVertex vertex(int x, int z) const;

    /// 0 outside -512 <= x, z < 511.
    double getHeight(double x, double z) const;
    /// The point moved up or down onto the ground.
    [[nodiscard]] V3D getHeightV3D(const V3D& v) const { return {v.x, getHeight(v.x, v.z), v.z, v.w}; }
    /// Of unit length; off the grid, that of the nearest point of its edge.
    V3D getNormal(double x, double z) const;
    /// The first point at or below the ground along a ray from `pos`; `pos` itself if the ray does not point down.
    V3D hitTest(const V3D& ray, const V3D& pos) const;

private:
    /// Copied out, since a file may put its records at any offset.
    Float3 field(int x, int z, int floatOffset) const;

    std::shared_ptr<const Bytes> mByteArray;
    std::size_t mByteArrayOffset = 0;
    const std::uint8_t* mFirstByte = nullptr;
};

} // namespace quellan
