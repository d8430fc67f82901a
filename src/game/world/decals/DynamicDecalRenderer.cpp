/*
 * Gathers patches of terrain triangles on the CPU and draws them together. `addPatch` appends to
 * two vectors, and `drawPatches` uploads and then empties them, so patches have to be added again
 * before each draw.
 */
#include "game/world/decals/DynamicDecalRenderer.h"

#include <algorithm>

#include "game/world/ground/GroundGrid.h"
#include "game/world/terrain/MapData.h"
#include "system/gfx/Pass.h"

namespace quellan {

void DynamicDecalRenderer::addPatch(double x, double z, double halfWidth, double halfHeight, double rotation) {
    if (halfHeight == 0) {
        halfHeight = halfWidth;
    }
    // A turned picture reaches further along the axes, so the grid is widened for the rotation.
    GroundGrid grid = GroundGrid::around(x, z, std::max(halfWidth, halfHeight) * GroundGrid::turnedReach(rotation));
    const int room = TRIS - static_cast<int>(mIndices.size()) / 3;
    if (grid.triangles() == 0 || room <= 0) {
        return;
    }
    const int trianglesPerRow = 2 * (grid.columns - 1);
    // The extra 2 rounds up, so the last strip may exceed the room: 5 columns make 8 triangles a
    // strip, and room for 20 allows 4 rows, thus 24 triangles. `drawPatches` cuts off the surplus.
    grid.rows = std::min(grid.rows, room / trianglesPerRow + 2);

    grid.appendIndices(mIndices, static_cast<int>(mVertices.size()) / STRIDE);
    const HeightField& ground = MapData::instance();
    const M3D turn = M3D::createRotationMatrix(V3D::Y_AXIS, rotation);
    grid.forEachVertex([&](int gridX, int gridZ) {
        const Float3 position = ground.vertex(gridX, gridZ).position;
        // Without rotation, a vertex one half width from the middle gets 0.5, the picture's edge.
        const Float3 uv =
            Float3::from(turn.transformDirection({(gridX - x) / (2 * halfWidth), 0, (gridZ - z) / (2 * halfHeight)}));
        mVertices.insert(mVertices.end(), {position.x, position.y, position.z, uv.x, uv.z});
    });
}

void DynamicDecalRenderer::drawPatches(const V3D& color, Blend source, Blend destination) {
    const int indices = std::min(static_cast<int>(mIndices.size()), 3 * TRIS);
    if (indices == 0) {
        return;
    }
    // Not through `write`, which would send the whole of both buffers.
    std::ranges::copy(mVertices, mVertexBuffer->cpuCopy().begin());
    std::copy_n(mIndices.begin(), indices, mIndexBuffer->cpuCopy().begin());
    mVertexBuffer->upload(0, static_cast<int>(mVertices.size()) / STRIDE);
    mIndexBuffer->upload(0, indices);
    drawDecals(indices / 3, color, source, destination);
    flush();
}

void DynamicDecalRenderer::flush() {
    mVertices.clear();
    mIndices.clear();
}

} // namespace quellan
