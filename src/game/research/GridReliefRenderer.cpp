#include "game/research/GridReliefRenderer.h"

#include <cstdint>
#include <vector>

#include "game/world/terrain/MapData.h"
#include "system/debug/Console.h"
#include "system/gfx/Pass.h"
#include "system/gfx/texture/Texture2D.h"

namespace quellan {
namespace {

/// Vertices along each side.
constexpr int SIZE = 100;
constexpr int FLOATS_PER_VERTEX = 6;
constexpr float EXAGGERATION = 2;
constexpr float DEPTH = 10;
constexpr double REPEATS_PER_UNIT = 1;

std::vector<float> reliefVertices(const HeightField& map) {
    constexpr float HALF = SIZE / 2.0F;
    std::vector<float> floats;
    floats.reserve(SIZE * SIZE * FLOATS_PER_VERTEX);
    for (int x = 0; x < SIZE; ++x) {
        for (int z = 0; z < SIZE; ++z) {
            const TerrainVertex ground = map.vertex(x, z);
            floats.insert(floats.end(), {x - HALF, EXAGGERATION * ground.position.y - DEPTH, z - HALF, ground.normal.x,
                                         ground.normal.y, ground.normal.z});
        }
    }
    return floats;
}

std::vector<std::uint16_t> reliefIndices() {
    std::vector<std::uint16_t> indices;
    for (int a = 0; a + 1 < SIZE; ++a) {
        for (int b = 0; b + 1 < SIZE; ++b) {
            for (const int corner : {0, 1, SIZE, 1, SIZE + 1, SIZE}) {
                indices.push_back(static_cast<std::uint16_t>(a + SIZE * b + corner));
            }
        }
    }
    return indices;
}

} // namespace

void GridReliefRenderer::create() {
    mTex = loadTexture("compress/techtree_lines.atf");
    mProgram = Programs::get("game/research/relief.vert", "game/research/relief.frag");

    mVertexBuffer = make<VertexBuffer>(SIZE * SIZE, FLOATS_PER_VERTEX);
    mVertexBuffer->write(0, reliefVertices(MapData::instance()));
    const std::vector<std::uint16_t> indices = reliefIndices();
    mIndexBuffer = make<IndexBuffer>(static_cast<int>(indices.size()));
    mIndexBuffer->write(0, indices);
}

void GridReliefRenderer::draw() {
    RenderManager& manager = RenderManager::instance();
    GpuContext& gpu = gpuContext();
    gpu.setCulling(Cull::NONE);
    gpu.setDepthTest(false, Compare::LESS_EQUAL);
    gpu.setBlendFactors(Blend::SOURCE_ALPHA, Blend::ONE_MINUS_SOURCE_ALPHA);
    mVertexBuffer->bindStreams({3, 3});
    setVertexConstantM3D(0, manager.viewProjectionMatrix());
    setVertexConstants(4, REPEATS_PER_UNIT);
    setVertexConstantV3D(5, manager.directionalLight(), 0);
    mProgram->apply(mTex);
    mIndexBuffer->drawTriangles(0, 2 * (SIZE - 1) * (SIZE - 1));
    Console::add3DStats(2);
    gpu.setDepthTest(true, Compare::LESS_EQUAL);
    gpu.setCulling(Cull::BACK);
}

} // namespace quellan
