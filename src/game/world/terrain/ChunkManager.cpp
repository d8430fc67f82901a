/*
 * Owns the grid of chunks and decides on each update which of them are shown. `update` rewrites
 * changed ground, hides what has left the frustum, shows what has entered it and then does the
 * same for the objects that are registered one by one. Shown chunks hold blocks in the terrain
 * pass's pool, so every change to that set marks the pool as invalidated, and a single upload
 * follows at the end.
 */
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

/// Below all ground, so that no line of sight meets any beyond this height.
constexpr double LOWEST_HEIGHT = -5;

int chunkAt(double groundCoordinate) {
    constexpr double LIMIT = ChunkManager::HALF_CHUNKS;
    return roundToInt(std::clamp(groundCoordinate / Chunk::NUM_TILES, -LIMIT, LIMIT));
}

/// The rectangle around the eye and the far ends of the lines of sight through the screen's corners.
Rectangle groundInView(const Camera3D& camera) {
    V3D min = camera.pos;
    V3D max = camera.pos;
    for (const Point corner : {Point{-1, -1}, Point{1, -1}, Point{-1, 1}, Point{1, 1}}) {
        const V3D ray = camera.getRay(corner.x, corner.y);
        // A ray that points down ends where it reaches the lowest height: from a height of 20 with
        // a slope of -0.5, that is -25 / -0.5 = 50, unless the far plane is nearer. A level or
        // rising ray never gets there and runs to the far plane.
        const double depth = ray.y < 0 ? std::min((LOWEST_HEIGHT - camera.pos.y) / ray.y, camera.far()) : camera.far();
        const V3D end = camera.pos + ray * depth;
        min = {std::min(min.x, end.x), 0, std::min(min.z, end.z)};
        max = {std::max(max.x, end.x), 0, std::max(max.z, end.z)};
    }
    return {min.x, min.z, max.x - min.x, max.z - min.z};
}

} // namespace

void ChunkManager::setUp() {
    mChunks.reserve(NUM_CHUNKS * NUM_CHUNKS);
    // Row after row along z. This order has to agree with `calcIndex`, by which `getChunk` looks
    // chunks up, and it is also the order of the records in `read` and `write`.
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

template <class Visitor>
void ChunkManager::forEachChunkIn(const Rectangle& rect, const Visitor& visit) const {
    // Both ends are included, so a rectangle from x = 0 to x = 20 covers chunks 0 and 1.
    for (int cx = chunkAt(rect.x); cx <= chunkAt(rect.right()); ++cx) {
        for (int cz = chunkAt(rect.y); cz <= chunkAt(rect.bottom()); ++cz) {
            // `chunkAt` can return indices at the rim for which there is no chunk.
            if (Chunk* chunk = getChunk(cx, cz)) {
                visit(*chunk);
            }
        }
    }
}

std::vector<Chunk*> ChunkManager::getAffectedChunks(const Rectangle& rect) const {
    std::vector<Chunk*> affected;
    forEachChunkIn(rect, [&](Chunk& chunk) { affected.push_back(&chunk); });
    return affected;
}

int ChunkManager::visibleCunks() const {
    Renderer* pass = WorldScene::get().terrainPass();
    // Counts up to the last block in use, holes included.
    return pass && pass->vertexBuffer() ? pass->vertexBuffer()->cluster().getEnd() / Chunk::SIZE : 0;
}

void ChunkManager::addChunkObject(IChunkObject& object, double x, double z, double radius) {
    // An object near an edge joins several chunks: at x = 8 with a radius of 4 it spans 4 to 12,
    // which rounds to chunks 0 and 1.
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
    // May fail when the pool is full. The chunk is shown nevertheless and gets its block once
    // others leave.
    chunk.injectChunk();
    mVisibleChunks.add(&chunk);
    mInvalidated = true;
    chunk.onShow();
}

void ChunkManager::removeChunk(Chunk& chunk) {
    // Only a chunk that was in the list has its block released and causes an upload.
    if (mVisibleChunks.remove(&chunk)) {
        chunk.releaseBlock();
        mInvalidated = true;
    }
    chunk.onHide();
}

void ChunkManager::update(const Camera3D& camera) {
    const Frustum frustum = camera.frustum();
    rewriteChangedChunks();
    // Hiding comes before showing, so that the blocks just released are there for the chunks that
    // come into view.
    hideChunksOutside(frustum);
    showChunksInView(camera, frustum);
    updateObjects(frustum);

    // Without a pass the flag is left set, and the upload is made up for when there is one.
    if (Renderer* pass = WorldScene::get().terrainPass(); pass && std::exchange(mInvalidated, false)) {
        pass->upload();
    }
}

void ChunkManager::rewriteChangedChunks() {
    // One object can belong to several changed chunks. Collecting them first updates each object
    // once, and only after all the ground has been rewritten.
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
    // `removeChunk` takes the chunk out of this very list during the walk.
    mVisibleChunks.forEachReversed([&](Chunk& chunk) {
        if (!chunk.isFrustumVisible(frustum)) {
            removeChunk(chunk);
        }
    });
    // A very wide window can show more chunks than the pools hold. Those that stay must not keep their holes.
    if (mVisibleChunks.size() < shownBefore) {
        mVisibleChunks.forEach([](Chunk& chunk) { chunk.onRoomFreed(); });
    }
}

void ChunkManager::showChunksInView(const Camera3D& camera, const Frustum& frustum) {
    // The rectangle is only a rough choice that spares a walk over the whole grid; the frustum
    // test decides.
    forEachChunkIn(groundInView(camera), [&](Chunk& chunk) {
        if (!chunk.visible() && chunk.isFrustumVisible(frustum)) {
            addChunk(chunk);
        }
    });
}

void ChunkManager::updateObjects(const Frustum& frustum) {
    mVisibleChunkObjects.forEach([&](ChunkObject& object) {
        const bool inView = object.isFrustumVisible(frustum);
        // Objects are told only when their state changes, not on every update.
        if (inView && !object.shown()) {
            object.onShow();
        } else if (!inView && object.shown()) {
            object.onHide();
        }
    });
}

void ChunkManager::onTerrainVisibilityChange() {
    // Chunks that came into view while the terrain was hidden have no block yet and ask for one
    // here.
    mVisibleChunks.forEach([](Chunk& chunk) { chunk.refresh(); });
    mVisibleChunkObjects.forEach([](ChunkObject& object) { object.refresh(); });
}

void ChunkManager::onDispose() {
    killArray(mChunks);
    BaseObject::onDispose();
}

} // namespace quellan
