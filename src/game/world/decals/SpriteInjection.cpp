#include "game/world/decals/SpriteInjection.h"

#include <initializer_list>
#include <utility>

#include "game/world/terrain/Chunk.h"
#include "game/world/terrain/MapData.h"
#include "system/gfx/buffer/IndexBuffer.h"
#include "system/math/M3D.h"

namespace quellan {

void SpriteInjection::init(VertexBuffer* vertexPool, IndexBuffer* indexPool) {
    injectEmpty();
    setBuffers(vertexPool, indexPool);
    recreate();
}

void SpriteInjection::recreate() {
    mInitialized = true;
    vertexByteArray().clear();
    indexByteArray().clear();
    setVertices(0);
    setTriangles(0);
    initData();
}

GroundGrid SpriteInjection::coverGround(double radius) {
    const GroundGrid grid = GroundGrid::around(mPos.x, mPos.z, radius);
    if (grid.vertices() > IndexBuffer::MAX_VERTICES) {
        return {}; // No pool could take it.
    }
    indexByteArray().reserve(3 * grid.triangles());
    grid.appendIndices(indexByteArray());
    setVertices(grid.vertices());
    setTriangles(grid.triangles());
    return grid;
}

void SpriteInjection::appendVertex(std::initializer_list<double> values) {
    Vertices& source = vertexByteArray();
    source.reserve(vertices() * values.size());
    source.insert(source.end(), values.begin(), values.end());
}

void SpriteInjection::buildPicturePatch(double radius) {
    const HeightField& ground = MapData::instance();
    const M3D turn = M3D::createRotationMatrix(V3D::Y_AXIS, mRotation);
    coverGround(radius).forEachVertex([&](int x, int z) {
        const Float3 position = ground.vertex(x, z).position;
        const V3D offset = turn.transformDirection({x - mPos.x, 0, z - mPos.z});
        appendVertex({position.x, position.y, position.z, offset.x * 0.5 / mHalfWidth, offset.z * 0.5 / mHalfHeight});
    });
}

void SpriteInjection::onAddedToChunk(Chunk& chunk) {
    mChunks.emplace_back(&chunk);
}

void SpriteInjection::onRemovedFromChunk(Chunk& chunk) {
    std::erase_if(mChunks, [&chunk](const Weak<Chunk>& held) { return held.get() == &chunk; });
}

void SpriteInjection::updateChunkVisibility(bool visible) {
    mVisibleChunkCount += visible ? 1 : -1;
    if (visible && mVisibleChunkCount == 1) {
        onShow();
    } else if (!visible && mVisibleChunkCount == 0) {
        onHide();
    }
}

void SpriteInjection::onShow() {
    if (!mInitialized) {
        recreate();
    }
    inject();
    mShown = true;
}

void SpriteInjection::onHide() {
    leavePool();
    mShown = false;
}

void SpriteInjection::updateGeo() {
    leavePool();
    recreate();
    inject();
}

void SpriteInjection::onRoomFreed() {
    if (mShown && !isInjected()) {
        onShow();
    }
}

void SpriteInjection::leavePool() {
    injectEmpty();
    releaseInjection();
}

void SpriteInjection::onDispose() {
    leavePool();
    for (const Weak<Chunk>& chunk : std::exchange(mChunks, {})) {
        if (chunk) {
            chunk->removeChunkObject(*this);
        }
    }
    Injection::onDispose();
}

} // namespace quellan
