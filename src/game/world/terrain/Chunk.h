#pragma once

#include <cstddef>
#include <optional>

#include "game/world/terrain/IChunkObject.h"
#include "game/world/terrain/TerrainVertex.h"
#include "support/Geometry.h"
#include "support/Numbers.h"
#include "system/basic/BaseObject.h"
#include "system/basic/SafeList.h"
#include "system/gfx/buffer/Cluster.h"
#include "system/utils/IReadWrite.h"

namespace quellan {

class VertexBuffer;

/// A square of 16 x 16 ground cells, centred on (16 * xIndex, 16 * yIndex). While it is shown, its 17 x 17 vertices
/// occupy a block of the terrain pass's vertex pool, row after row along z.
class Chunk : public BaseObject, public IReadWrite {
public:
    static constexpr int NUM_TILES = 16;
    static constexpr int HALF_TILES = NUM_TILES / 2;
    static constexpr int WIDTH = NUM_TILES;
    static constexpr int HEIGHT = NUM_TILES;
    static constexpr int NUM_VERTICES = NUM_TILES + 1;
    static constexpr int SIZE = NUM_VERTICES * NUM_VERTICES;
    static constexpr int FLOAT_SIZE = SIZE * TerrainVertex::STRIDE;
    static constexpr std::size_t BYTE_SIZE = SIZE * sizeof(TerrainVertex);

    Chunk(int xIndex, int yIndex) : mXIndex(xIndex), mYIndex(yIndex) {}

    int xIndex() const { return mXIndex; }
    int yIndex() const { return mYIndex; }
    int index() const;
    /// The centre's x and z on the ground.
    int posX() const { return mXIndex * WIDTH; }
    int posY() const { return mYIndex * HEIGHT; }
    /// Whether a rectangle in chunk coordinates contains this chunk.
    bool check(const Rectangle& rect) const { return rect.contains({double(mXIndex), double(mYIndex)}); }

    /// The lowest and highest ground. Writing measures them afresh.
    void read(ByteReader& in) override;
    void write(ByteWriter& out) const override;
    bool isFrustumVisible(const Frustum& frustum) const;

    void addChunkObject(IChunkObject& object);
    /// Without telling the object.
    void removeChunkObject(IChunkObject& object) { mChunkObjects.remove(&object); }
    /// Tells the object that it is taken out.
    void disposeChunkObject(IChunkObject& object);
    bool hasChunkObject(IChunkObject& object) const { return mChunkObjects.contains(&object); }
    const SafeList<Weak<IChunkObject>>& chunkObjects() const { return mChunkObjects; }

    bool visible() const { return mShown; }
    void onShow() { setShown(true); }
    void onHide() { setShown(false); }

    /// Takes and fills a block, if the terrain is shown, the chunk has none and the pool has one left.
    void injectChunk();
    void refresh() { injectChunk(); }
    /// The chunk and its objects ask again for the blocks that a full pool has denied them.
    void onRoomFreed();
    /// Zeroes the block, so that it draws nothing, and gives it back.
    void releaseBlock();
    std::optional<Fragment> terrainVertexFragment() const { return mPool ? mTerrainVertexFragment : std::nullopt; }

    /// Takes over a block of the terrain pass's pool, and fills it if the terrain is shown.
    void setTerrainVertexFragment(std::optional<Fragment> block);
    /// Has the vertices rewritten at the grid's next update, after the height field has changed.
    bool forceGeoUpdate() const { return mForceGeoUpdate; }
    void setForceGeoUpdate(bool force) { mForceGeoUpdate = force; }
    void updateGeometry();

protected:
    void onDispose() override;

private:
    void setShown(bool shown);
    void measureHeights() const;
    void writeTerrainToBuffer();
    void clearBuffer();

    int mXIndex;
    int mYIndex;
    /// While they are NaN, no plane rejects the chunk.
    mutable double mMinHeight = NOT_A_NUMBER;
    mutable double mMaxHeight = NOT_A_NUMBER;
    bool mShown = false;
    bool mForceGeoUpdate = false;
    SafeList<Weak<IChunkObject>> mChunkObjects;
    /// The block belongs to the pool and ends with it.
    Weak<VertexBuffer> mPool;
    std::optional<Fragment> mTerrainVertexFragment;
};

} // namespace quellan
