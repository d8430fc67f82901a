#pragma once

#include <vector>

#include "game/world/terrain/Chunk.h"
#include "system/basic/Singleton.h"

namespace quellan {

class Camera3D;
class ChunkObject;

/// The grid of 64 x 64 terrain chunks. Each frame it shows those that have come into the camera's view, hides those
/// that have left it, and does the same for the objects in the shown chunks.
class ChunkManager : public BaseObject, public IReadWrite, public Singleton<ChunkManager> {
public:
    static constexpr int NUM_CHUNKS = 64;
    static constexpr int HALF_CHUNKS = NUM_CHUNKS / 2;

    static constexpr int calcIndex(int cx, int cz) { return (cx + HALF_CHUNKS) + (cz + HALF_CHUNKS) * NUM_CHUNKS; }

    /// Follows the world's switching of the terrain from now on.
    void init();

    /// The map file's block of chunk heights.
    void read(ByteReader& in) override;
    void write(ByteWriter& out) const override;

    /// Null outside -31 to 31: the first column and row reach beyond the height field and take no part.
    Chunk* getChunk(int cx, int cz) const;
    /// The chunks that a ground rectangle touches; its y is the ground's z.
    std::vector<Chunk*> getAffectedChunks(const Rectangle& rect) const;
    const std::vector<Ref<Chunk>>& chunks() const { return mChunks; }
    /// In the order in which they were shown.
    const SafeList<Weak<Chunk>>& visibleChunks() const { return mVisibleChunks; }
    /// How many chunk slots of the terrain's vertex pool are to be drawn: up to the last one in use.
    int visibleCunks() const;

    /// Registers the object in every chunk that the square around (x, z) touches.
    void addChunkObject(IChunkObject& object, double x, double z, double radius);
    const SafeList<Weak<ChunkObject>>& potentiallyVisible() const { return mVisibleChunkObjects; }
    void addToVisibleChunkObjects(ChunkObject& object);
    void removeFromVisibleChunkObjects(ChunkObject& object);

    /// Shows and hides one chunk.
    void addChunk(Chunk& chunk);
    void removeChunk(Chunk& chunk);

    /// The world calls it once a frame, when its camera stands where the frame will be drawn from.
    void update(const Camera3D& camera);

protected:
    void setUp() override;
    void onDispose() override;

private:
    template <class Visitor>
    void forEachChunkIn(const Rectangle& rect, const Visitor& visit) const;
    void rewriteChangedChunks();
    void hideChunksOutside(const Frustum& frustum);
    void showChunksInView(const Camera3D& camera, const Frustum& frustum);
    void updateObjects(const Frustum& frustum);
    void onTerrainVisibilityChange();

    std::vector<Ref<Chunk>> mChunks;
    SafeList<Weak<Chunk>> mVisibleChunks;
    SafeList<Weak<ChunkObject>> mVisibleChunkObjects;
    /// The shown chunks have changed since the terrain pass last uploaded its pool.
    bool mInvalidated = true;
};

} // namespace quellan
