/*
 * Answers height, normal and ray queries from vertex records that stay as bytes in a shared
 * buffer. Both ways of supplying records end in setByteArray, which checks their size; after that
 * the queries copy fields out by index. Heights and normals between vertices are blended from the
 * four corners of the tile, and the ray test walks over the heights.
 */
#include "game/world/terrain/HeightField.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstring>
#include <utility>
#include <vector>

#include "support/Numbers.h"
#include "support/Records.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

/// No ground rises above this, so a ray can skip the way down to it.
constexpr double CEILING = 13;
constexpr double RAY_STEP = 0.1;
/// More than twice across the map.
constexpr int MAX_RAY_STEPS = 30000;

/// NaN counts as 0.
double clampToGrid(double value) {
    return std::isnan(value) ? 0 : std::clamp<double>(value, -HeightField::HALF_TILES, HeightField::HALF_TILES);
}

} // namespace

void HeightField::setByteArray(std::shared_ptr<const Bytes> buffer, std::size_t offset) {
    // The offset is compared first, because the unsigned subtraction would wrap around for one
    // beyond the end.
    if (!buffer || offset > buffer->size() || buffer->size() - offset < BYTE_SIZE) {
        throw FormatError("the height field is incomplete");
    }
    mByteArray = std::move(buffer);
    mByteArrayOffset = offset;
    // Taken from the member, since `buffer` has been moved from; it stays valid while mByteArray
    // holds the bytes.
    mFirstByte = mByteArray->data();
}

void HeightField::setVertices(const std::vector<TerrainVertex>& vertices) {
    const ByteView bytes = recordBytes(vertices);
    setByteArray(std::make_shared<const Bytes>(bytes.begin(), bytes.end()));
}

TerrainVertex HeightField::vertex(int x, int z) const {
    x = std::clamp(x, -HALF_TILES, HALF_TILES);
    z = std::clamp(z, -HALF_TILES, HALF_TILES);
    TerrainVertex record{.position = {static_cast<float>(x), 0, static_cast<float>(z)}};
    if (mFirstByte) {
        std::memcpy(&record, mFirstByte + getIdx(x, z), sizeof record);
    }
    return record;
}

// Checks nothing: the callers make sure that there are records and that (x, z) lies on the grid.
// The offset counts floats, not bytes.
Float3 HeightField::field(int x, int z, int floatOffset) const {
    Float3 value;
    std::memcpy(&value, mFirstByte + getIdx(x, z) + floatOffset * sizeof(float), sizeof value);
    return value;
}

double HeightField::getHeight(double x, double z) const {
    // Put this way round so that NaN falls outside.
    const bool inside = x >= -HALF_TILES && z >= -HALF_TILES && x < HALF_TILES - 1 && z < HALF_TILES - 1;
    if (!inside || !mFirstByte) {
        return 0;
    }
    const int i = floorToInt(x);
    // Rounds down below 0 too: z = -3.5 gives j = -4 and a weight of 0.5 between rows -4 and -3.
    const int j = floorToInt(z);
    const auto height = [this](int atX, int atZ) { return field(atX, atZ, TerrainVertex::POS_OFFSET).y; };
    const double south = Utils::fLerp(height(i, j), height(i + 1, j), x - i);
    const double north = Utils::fLerp(height(i, j + 1), height(i + 1, j + 1), x - i);
    return Utils::fLerp(south, north, z - j);
}

V3D HeightField::getNormal(double x, double z) const {
    if (!mFirstByte) {
        return V3D::Y_AXIS;
    }
    x = clampToGrid(x);
    z = clampToGrid(z);
    // At x = 512 the tile is 511 with a weight of 1, so that i + 1 stays on the grid.
    const int i = std::min(floorToInt(x), HALF_TILES - 1);
    const int j = std::min(floorToInt(z), HALF_TILES - 1);
    const auto normal = [this](int atX, int atZ) { return field(atX, atZ, TerrainVertex::NORMAL_OFFSET).toV3D(); };
    const V3D nearEdge = lerp(normal(i, j), normal(i + 1, j), x - i);
    const V3D farEdge = lerp(normal(i, j + 1), normal(i + 1, j + 1), x - i);
    return lerp(nearEdge, farEdge, z - j).normalized();
}

V3D HeightField::hitTest(const V3D& ray, const V3D& pos) const {
    const V3D direction = ray.normalized();
    if (!(direction.y < 0)) {
        return pos;
    }
    // From y = 33 with direction.y = -0.5, this skips 20 / 0.5 = 40 units along the ray.
    V3D point = pos.y > CEILING ? pos + direction * (-(pos.y - CEILING) / direction.y) : pos;
    for (int step = 0; step < MAX_RAY_STEPS; ++step) {
        point += direction * RAY_STEP;
        // Off the grid the height is 0, so a ray that leaves the map ends at that level. A hit can
        // lie up to one step past the surface.
        if (getHeight(point.x, point.z) >= point.y) {
            break;
        }
    }
    return point;
}

} // namespace quellan
