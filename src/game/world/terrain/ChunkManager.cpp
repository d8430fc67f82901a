#include "game/world/terrain/ChunkManager.h"

#include <algorithm>
#include <cstdint>
#include <utility>

#include "game/world/WorldScene.h"
#include "game/world/terrain/ChunkObject.h"
#include "system/gfx/Renderer.h"
#include "system/gfx/buffer/VertexBuffer.h"
#include "system/math/Camera3D.h"

namespace quellan {
namespace {

/// Chunks are shown within this many chunks of the focus, plus one for each step of camera distance.
constexpr double MIN_RADIUS = 2;
constexpr double DISTANCE_PER_RADIUS = 20;
/// Shown terrain has to reach further, into the far corners of a wide window.
constexpr int TERRAIN_MARGIN = 2;

int chunkAt(double groundCoordinate) {
    constexpr double LIMIT = ChunkManager::HALF_CHUNKS;
    return roundToInt(std::clamp(groundCoordinate / Chunk::NUM_TILES, -LIMIT, LIMIT));
}

} // namespace

void ChunkManager::setUp() {
    mChunks.reserve(NUM_CHUNKS * NUM_CHUNKS);
    for (int cz = -HALF_CHUNKS; cz < HALF_CHUNKS; ++cz) {
        for (int cx = -HALF_CHUNKS; cx < HALF_CHUNKS; ++cx) {
            mChunks.push_back(make<Chunk>(cx, cz));
        }
    }
}

void ChunkManager::init() {
    registerXEventListener(WorldScene::get().events(), WorldScene::TERRAIN_VISIBILITY_CHANGE,
                           &ChunkManager::onTerrainVisibilityChange);
}

void ChunkManager::read(ByteReader& in) {
    in.read<std::int32_t>(); // The count: there is a record for every chunk, whatever it says.
    for (Chunk* chunk : mChunks) {
        chunk->read(in);
    }
}

void ChunkManager::write(ByteWriter& out) const {
    out.write<std::int32_t>(NUM_CHUNKS * NUM_CHUNKS);
    for (const Chunk* chunk : mChunks) {
        chunk->write(out);
    }
}

Chunk* ChunkManager::getChunk(int cx, int cz) const {
    const bool inside = cx > -HALF_CHUNKS && cx < HALF_CHUNKS && cz > -HALF_CHUNKS && cz < HALF_CHUNKS;
    return inside && valid() ? mChunks[calcIndex(cx, cz)].get() : nullptr;
}

std::vector<Chunk*> ChunkManager::getAffectedChunks(const Rectangle& rect) const {
    std::vector<Chunk*> affected;
    for (int cx = chunkAt(rect.x); cx <= chunkAt(rect.right()); ++cx) {
        for (int cz = chunkAt(rect.y); cz <= chunkAt(rect.bottom()); ++cz) {
            if (Chunk* chunk = getChunk(cx, cz)) {
                affected.push_back(chunk);
            }
        }
    }
    return affected;
}

int ChunkManager::visibleCunks() const {
    Renderer* pass = WorldScene::get().terrainPass();
    return pass && pass->vertexBuffer() ? pass->vertexBuffer()->cluster().getEnd() / Chunk::SIZE : 0;
}

void ChunkManager::addChunkObject(IChunkObject& object, double x, double z, double radius) {
    for (Chunk* chunk : getAffectedChunks({x - radius, z - radius, 2 * radius, 2 * radius})) {
        chunk->addChunkObject(object);
    }
}

void ChunkManager::addToVisibleChunkObjects(ChunkObject& object) {
    mVisibleChunkObjects.add(&object);
}

void ChunkManager::removeFromVisibleChunkObjects(ChunkObject& object) {
    mVisibleChunkObjects.remove(&object);
}

void ChunkManager::addChunk(Chunk& chunk) {
    if (chunk.visible()) {
        return;
    }
    chunk.injectChunk();
    mVisibleChunks.add(&chunk);
    mInvalidated = true;
    chunk.onShow();
}

void ChunkManager::removeChunk(Chunk& chunk) {
    if (mVisibleChunks.remove(&chunk)) {
        chunk.releaseBlock();
        mInvalidated = true;
    }
    chunk.onHide();
}

void ChunkManager::update(const Camera3D& camera, double cameraDistance) {
    const Frustum frustum = camera.frustum();
    rewriteChangedChunks();
    hideChunksOutside(frustum);
    showChunksAroundFocus(camera, cameraDistance, frustum);
    updateObjects(frustum);

    if (Renderer* pass = WorldScene::get().terrainPass(); pass && std::exchange(mInvalidated, false)) {
        pass->upload();
    }
}

void ChunkManager::rewriteChangedChunks() {
    SafeList<Weak<IChunkObject>> objects;
    mVisibleChunks.forEachReversed([&](Chunk& chunk) {
        if (!chunk.forceGeoUpdate()) {
            return;
        }
        chunk.updateGeometry();
        for (const Weak<IChunkObject>& object : chunk.chunkObjects()) {
            if (!objects.contains(object)) {
                objects.add(object);
            }
        }
    });
    objects.forEach([](IChunkObject& object) { object.updateGeo(); });
}

void ChunkManager::hideChunksOutside(const Frustum& frustum) {
    const int shownBefore = mVisibleChunks.size();
    mVisibleChunks.forEachReversed([&](Chunk& chunk) {
        if (!chunk.isFrustumVisible(frustum)) {
            removeChunk(chunk);
        }
    });
    // A dive from the overview begins with more chunks than the pools hold. Those that stay must not keep their holes.
    if (mVisibleChunks.size() < shownBefore) {
        mVisibleChunks.forEach([](Chunk& chunk) { chunk.onRoomFreed(); });
    }
}

void ChunkManager::showChunksAroundFocus(const Camera3D& camera, double cameraDistance, const Frustum& frustum) {
    const V3D ray = camera.getRay(0, 0);
    const V3D focus = (camera.pos + ray * (-camera.pos.y / ray.y)) / Chunk::NUM_TILES;
    const int margin = WorldScene::get().terrainMode() ? TERRAIN_MARGIN : 0;
    const int radius = std::min(toInt(cameraDistance / DISTANCE_PER_RADIUS + MIN_RADIUS), NUM_CHUNKS) + margin;
    for (int i = -radius; i <= radius; ++i) {
        for (int j = -radius; j <= radius; ++j) {
            Chunk* chunk = getChunk(toInt(i + focus.x), toInt(j + focus.z));
            if (chunk && !chunk->visible() && chunk->isFrustumVisible(frustum)) {
                addChunk(*chunk);
            }
        }
    }
}

void ChunkManager::updateObjects(const Frustum& frustum) {
    mVisibleChunkObjects.forEach([&](ChunkObject& object) {
        const bool inView = object.isFrustumVisible(frustum);
        if (inView && !object.shown()) {
            object.onShow();
        } else if (!inView && object.shown()) {
            object.onHide();
        }
    });
}

void ChunkManager::onTerrainVisibilityChange() {
    mVisibleChunks.forEach([](Chunk& chunk) { chunk.refresh(); });
    mVisibleChunkObjects.forEach([](ChunkObject& object) { object.refresh(); });
}

void ChunkManager::onDispose() {
    mVisibleChunks.clear();
    mVisibleChunkObjects.clear();
    killArray(mChunks);
    BaseObject::onDispose();
}

} // namespace quellan
