/*
 * Keeps one vertex pool for the shown chunks and draws it in a single call with the textures of
 * the current era. `create` makes the pool, the indices and the program once, while `adoptLook`
 * swaps the textures and reports whether the terrain is shown. The chunks write their own vertices
 * into the pool. `bindChunks` and `drawChunks` stand apart from `drawActive`, so that another pass
 * can draw the same ground with a program of its own.
 */
#include "game/world/ground/TerrainRenderer.h"

#include <cstdint>
#include <string_view>
#include <vector>

#include "game/world/WorldScene.h"
#include "game/world/WorldSettings.h"
#include "game/world/ground/GroundGrid.h"
#include "game/world/ground/GroundPass.h"
#include "game/world/terrain/Chunk.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/utils/Globals.h"

namespace quellan {
namespace {

constexpr GroundGrid CHUNK_GRID{.columns = Chunk::NUM_VERTICES, .rows = Chunk::NUM_VERTICES};
constexpr const char* FRAGMENT_SHADER = "game/world/ground/terrain.frag";

/// The globals count repeats to ten world units.
double textureScale(std::string_view global) {
    return Globals::instance().getValue(global).toNumber() * 0.1;
}

Ref<IndexBuffer> makeChunkIndices() {
    std::vector<std::uint16_t> indices;
    for (int block = 0; block < TerrainRenderer::MAX_CHUNKS; ++block) {
        // Block 1 starts at vertex 289 and block 2 at 578, so the first n blocks are a prefix of
        // the indices. All 100 blocks make 28,900 vertices, which 16-bit indices can still
        // address.
        CHUNK_GRID.appendIndices(indices, block * Chunk::SIZE);
    }
    Ref<IndexBuffer> buffer = make<IndexBuffer>(static_cast<int>(indices.size()));
    buffer->write(0, indices);
    return buffer;
}

} // namespace

void TerrainRenderer::create() {
    mNormalScale = textureScale("texScale1");
    mColorScale = textureScale("texScale2");
    mMaterial = GroundMaterial::fromGlobals();
    mGroundOnly = RenderManager::instance().isConstrained();

    mVertexBuffer = make<VertexBuffer>(MAX_CHUNKS * Chunk::SIZE, STRIDE, BufferUsage::DYNAMIC);
    mIndexBuffer = makeChunkIndices();
    mProgram = Programs::get("game/world/ground/terrain.vert",
                             mGroundOnly ? Shader(FRAGMENT_SHADER, {"GROUND_ONLY"}) : Shader(FRAGMENT_SHADER));
}

bool TerrainRenderer::adoptLook(const WorldSettings& look) {
    adopt(mGround, look.veskTex());
    adopt(mNormals, look.veskNormalTex());
    if (!mGroundOnly) {
        adopt(mRock, look.rockTex());
        adopt(mSand, look.sandTex());
    }
    return WorldScene::get().terrainMode();
}

void TerrainRenderer::adopt(Ref<BaseTexture>& texture, std::string_view path) {
    // A texture that failed to load is taken only while there is none yet.
    if (const Ref<Texture2D> next = loadTexture(path); !texture || !next->failed()) {
        texture = next;
    }
}

void TerrainRenderer::drawActive() {
    GpuContext& gpu = gpuContext();
    gpu.setDepthTest(true, Compare::LESS);
    gpu.setCulling(Cull::BACK);
    // Unblended, so that the shader's alpha reaches the target unchanged and can serve as the
    // water's weight.
    gpu.setBlendFactors(Blend::ONE, Blend::ZERO);
    bindChunks();
    setGroundConstants();
    setVertexConstants(5, mNormalScale, mColorScale);
    mMaterial.apply();
    mProgram->apply(mGround, mNormals, mRock, mSand);
    drawChunks();
}

void TerrainRenderer::bindChunks() {
    mVertexBuffer->bindStreams({3, 3, 3, 4, 1});
}

void TerrainRenderer::drawChunks() {
    // Holes before the last block are drawn along with the rest, which is why a released block has
    // to be zeroed.
    if (const int blocks = mVertexBuffer->cluster().getEnd() / Chunk::SIZE; blocks > 0) {
        mIndexBuffer->drawTriangles(0, blocks * CHUNK_GRID.triangles());
    }
}

} // namespace quellan
