/*
 * Ties a square of the height field to a block in the terrain pass's vertex pool and to the
 * objects that stand on it. `injectChunk` asks the pool for a block, `setTerrainVertexFragment`
 * stores and fills it, and `releaseBlock` zeroes it and hands it back. The pool is held weakly,
 * and once it is gone the chunk counts as having no block. Showing and hiding only inform the
 * objects; taking and releasing the block are separate calls.
 */
#include "game/world/terrain/Chunk.h"

#include <algorithm>
#include <array>
#include <optional>

#include "game/world/WorldScene.h"
#include "game/world/terrain/ChunkManager.h"
#include "game/world/terrain/MapData.h"
#include "system/gfx/Renderer.h"
#include "system/gfx/buffer/VertexBuffer.h"
#include "system/math/Frustum.h"

namespace quellan {

int Chunk::index() const {
    return ChunkManager::calcIndex(mXIndex, mYIndex);
}

void Chunk::read(ByteReader& in) {
    mMinHeight = in.read<float>();
    mMaxHeight = in.read<float>();
}

void Chunk::write(ByteWriter& out) const {
    measureHeights();
    out.write<float>(static_cast<float>(mMinHeight));
    out.write<float>(static_cast<float>(mMaxHeight));
}

void Chunk::measureHeights() const {
    const HeightField& ground = MapData::instance();
    mMinHeight = mMaxHeight = ground.vertex(posX(), posY()).position.y;
    // Both ends are included, which gives 17 x 17 vertices. The edge rows are shared with the
    // neighbouring chunks.
    for (int z = posY() - HALF_TILES; z <= posY() + HALF_TILES; ++z) {
        for (int x = posX() - HALF_TILES; x <= posX() + HALF_TILES; ++x) {
            const double height = ground.vertex(x, z).position.y;
            mMinHeight = std::min(mMinHeight, height);
            mMaxHeight = std::max(mMaxHeight, height);
        }
    }
}

bool Chunk::isFrustumVisible(const Frustum& frustum) const {
    const double x = posX();
    const double z = posY();
    return frustum.sidesContain({x - HALF_TILES, mMinHeight - 1, z - HALF_TILES},
                                {x + HALF_TILES, mMaxHeight, z + HALF_TILES});
}

void Chunk::addChunkObject(IChunkObject& object) {
    // An object that joins a hidden chunk is not told now; it hears from `setShown` when the chunk
    // appears.
    if (mShown) {
        object.updateChunkVisibility(true);
    }
    object.onAddedToChunk(*this);
    mChunkObjects.add(&object);
}

void Chunk::disposeChunkObject(IChunkObject& object) {
    // The object is told only if it really was in the list, so a second call has no effect.
    if (mChunkObjects.remove(&object)) {
        object.onRemovedFromChunk(*this);
    }
}

void Chunk::setShown(bool shown) {
    if (shown == mShown) {
        return;
    }
    // First, so that an object which is added during the walk is counted once and by the new state.
    mShown = shown;
    mChunkObjects.forEach([shown](IChunkObject& object) { object.updateChunkVisibility(shown); });
}

void Chunk::injectChunk() {
    WorldScene& scene = WorldScene::get();
    Renderer* pass = scene.terrainPass();
    if (terrainVertexFragment() || !scene.terrainMode() || !pass) {
        return;
    }
    if (VertexBuffer* pool = pass->vertexBuffer()) {
        // A full pool yields no block. The chunk then stays without one until `onRoomFreed` tries
        // again.
        setTerrainVertexFragment(pool->cluster().addBlock(SIZE));
    }
}

void Chunk::setTerrainVertexFragment(std::optional<Fragment> block) {
    WorldScene& scene = WorldScene::get();
    const Renderer* pass = block ? scene.terrainPass() : nullptr;
    // Pool and block are set together: without a block the pool is dropped too.
    mPool = pass ? pass->vertexBuffer().get() : nullptr;
    mTerrainVertexFragment = block;
    if (scene.terrainMode()) {
        writeTerrainToBuffer();
    }
}

void Chunk::onRoomFreed() {
    injectChunk();
    mChunkObjects.forEach([](IChunkObject& object) { object.onRoomFreed(); });
}

void Chunk::releaseBlock() {
    if (terrainVertexFragment()) {
        // Must come before the block is given back. The pool is drawn up to its last block, so old
        // vertices in a hole would go on showing.
        clearBuffer();
        mPool->cluster().removeBlock(*mTerrainVertexFragment);
        mTerrainVertexFragment.reset();
    }
}

void Chunk::updateGeometry() {
    writeTerrainToBuffer();
    mForceGeoUpdate = false;
}

void Chunk::writeTerrainToBuffer() {
    if (!terrainVertexFragment()) {
        return;
    }
    const HeightField& ground = MapData::instance();
    std::array<TerrainVertex, SIZE> vertices;
    for (int i = 0; i < SIZE; ++i) {
        // The index runs along x first: i = 18 gives column 1 of row 1, the vertex at (posX - 7,
        // posY - 7).
        vertices[i] = ground.vertex(posX() - HALF_TILES + i % NUM_VERTICES, posY() - HALF_TILES + i / NUM_VERTICES);
    }
    mPool->write(mTerrainVertexFragment->start, vertices);
}

void Chunk::clearBuffer() {
    // With all positions equal, the block's triangles have no area.
    mPool->write(mTerrainVertexFragment->start, std::array<float, FLOAT_SIZE>{});
}

void Chunk::onDispose() {
    releaseBlock();
    BaseObject::onDispose();
}

} // namespace quellan
