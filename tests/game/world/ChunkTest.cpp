/*
 * Moves a camera over the chunk grid and checks which chunks and objects are shown and which
 * blocks of the vertex pool they hold. A chunk is 16 units wide and centred on a multiple of 16,
 * so chunk (0, 0) reaches from -8 to 8. Each call of lookAt runs one update of the grid, and an
 * object's state follows from the chunks its square touches and from its own place in the view.
 * The grid is a single instance that the tests reach through a reference.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <bit>
#include <vector>

#include "game/world/terrain/ChunkManager.h"
#include "game/world/terrain/ChunkObject.h"
#include "harness/game/FakeScene.h"
#include "system/gfx/buffer/VertexBuffer.h"
#include "system/math/PerspectiveCamera.h"

namespace quellan::test {
namespace {

struct Stone : ChunkObject {
    void updateGeo() override { ++geoUpdates; }

    int geoUpdates = 0;
};

Ref<Stone> addStone(double x, double z, double radius) {
    Ref<Stone> stone = make<Stone>();
    stone->base().pos = {x, 0, z};
    ChunkManager::instance().addChunkObject(*stone, x, z, radius);
    return stone;
}

class Chunks : public testing::Test {
protected:
    void SetUp() override {
        // Writing measures the heights, without which no chunk is ever culled.
        ByteWriter unused(std::endian::little);
        mGrid.write(unused);
        mGrid.init();
    }

    // The camera stands as far behind the target as above it, looking down at 45 degrees. The
    // frustum is copied into mView because the camera ends with this call, and a test may compare
    // against it later.
    void lookAt(double x, double z, double height = 20) {
        PerspectiveCamera camera;
        camera.setFar(6 * height);
        camera.lookAt({x, 0, z}, {x, height, z - height});
        mGrid.update(camera);
        mView = camera.frustum();
    }

    const std::vector<float>& pool() { return mScene.terrainPass()->vertexBuffer()->cpuCopy(); }

    FakeScene mScene;
    Frustum mView;
    ChunkManager& mGrid = ChunkManager::instance();
};

TEST_F(Chunks, ObjectsLandInTheChunksThatTheirSquareTouches) {
    // The square from 6 to 10 crosses the border at 8 on both axes, which gives two by two chunks.
    EXPECT_EQ(mGrid.getAffectedChunks({6, 6, 4, 4}).size(), 4u);
    // A border belongs to the chunk that begins there: -8 is still in chunk 0.
    EXPECT_EQ(mGrid.getAffectedChunks({-8, 0, 0, 0}), std::vector{mGrid.getChunk(0, 0)});
    // The 63 chunks of a row reach from -504 to 504, so a square that ends at -508 touches none.
    EXPECT_TRUE(mGrid.getAffectedChunks({-512, -2, 4, 4}).empty());
    // The range has to be limited to the grid before it becomes an index, since 1e30 does not fit
    // into an int.
    EXPECT_EQ(mGrid.getAffectedChunks({-1e30, 0, 1e31, 0}).size(), 63u);
}

TEST_F(Chunks, ObjectStaysVisibleUntilItsLastChunkIsHidden) {
    const Ref<Stone> stone = addStone(8, 0, 2);
    lookAt(8, 0);
    EXPECT_TRUE(stone->shown());
    mGrid.removeChunk(*mGrid.getChunk(0, 0));
    // Removing a hidden chunk again must change nothing. If it were counted twice, the stone would
    // vanish although chunk (1, 0) still shows it.
    mGrid.removeChunk(*mGrid.getChunk(0, 0));
    EXPECT_TRUE(stone->shown());
    mGrid.removeChunk(*mGrid.getChunk(1, 0));
    EXPECT_FALSE(stone->shown());
    EXPECT_TRUE(mGrid.potentiallyVisible().empty());
}

TEST_F(Chunks, ObjectInAShownChunkIsShownOnlyWhenInView) {
    lookAt(0, 0);
    const Ref<Stone> stone = addStone(0, 0, 1);
    // The chunk was shown before the stone came, so the stone is visible at once, but whether it
    // is in view is decided by the next update.
    EXPECT_TRUE(stone->visible() && !stone->shown());
    lookAt(0, 0);
    EXPECT_TRUE(stone->shown());
    // The stone stays registered with chunk (0, 0), so only the test of its own position can hide
    // it.
    stone->base().pos.x = 100;
    lookAt(0, 0);
    EXPECT_FALSE(stone->shown());

    stone->dispose();
    EXPECT_TRUE(mGrid.potentiallyVisible().empty());
    EXPECT_TRUE(mGrid.getChunk(0, 0)->chunkObjects().empty());
}

TEST_F(Chunks, EveryChunkInViewIsShown) {
    // Small enough to stay next to a chunk's centre and large enough not to be lost: doubles just
    // below 48 are about 7e-15 apart.
    constexpr double ROUNDING_ERROR = 1e-14;
    for (const double height : {10, 40, 85}) {
        for (const double place : {-40.0, -16.0, 0.0, 16 - ROUNDING_ERROR, 32 - ROUNDING_ERROR, 48 - ROUNDING_ERROR}) {
            // Leaving the map first hides everything, so each view is built up from nothing.
            lookAt(5000, 0);
            lookAt(-place, place, height);
            for (const Chunk* chunk : mGrid.chunks()) {
                if (mGrid.getChunk(chunk->xIndex(), chunk->yIndex()) == chunk) {
                    EXPECT_EQ(chunk->visible(), chunk->isFrustumVisible(mView))
                        << chunk->xIndex() << ", " << chunk->yIndex() << " from " << place << " and " << height;
                }
            }
        }
    }
}

TEST_F(Chunks, ShownChunkHasItsVerticesInThePoolRowByRow) {
    lookAt(32, 48);
    const float* block = &pool()[mGrid.getChunk(2, 3)->terrainVertexFragment().value().start * TerrainVertex::STRIDE];
    // Row 2, column 1 of the block. Chunk (2, 3) begins at x = 2 * 16 - 8 = 24 and z = 3 * 16 - 8
    // = 40.
    const float* vertex = block + (2 * Chunk::NUM_VERTICES + 1) * TerrainVertex::STRIDE;
    EXPECT_EQ(vertex[0], 24 + 1);
    EXPECT_EQ(vertex[2], 40 + 2);
}

TEST_F(Chunks, PanningLeavesNoGhostsAndNoGrowth) {
    lookAt(0, 0);
    // A copy, because pool() returns a reference to the buffer that the next moves overwrite.
    const std::vector<float> atHome = pool();
    const int slots = mGrid.visibleCunks();
    EXPECT_EQ(slots, mGrid.visibleChunks().size());
    EXPECT_TRUE(slots > 3 && slots < 20) << slots;

    lookAt(300, -200);
    lookAt(5000, 0);
    EXPECT_EQ(mGrid.visibleCunks(), 0);
    EXPECT_TRUE(std::ranges::all_of(pool(), [](float value) { return value == 0; }));
    lookAt(0, 0);
    // Equality needs the freed blocks to be handed out again in the same order.
    EXPECT_TRUE(pool() == atHome);
}

TEST_F(Chunks, BlocksAreTakenOnlyWhileTheTerrainIsShown) {
    mScene.setTerrainMode(false);
    lookAt(0, 0);
    EXPECT_EQ(mGrid.visibleCunks(), 0);
    mScene.setTerrainMode(true);
    EXPECT_EQ(mGrid.visibleCunks(), mGrid.visibleChunks().size());
}

TEST_F(Chunks, FullOrVanishedPoolIsHarmless) {
    // This pool has room for two chunks only. The others in view go without a block, and the
    // objects on them must not suffer.
    FakeScene cramped(2);
    const Ref<Stone> stone = addStone(0, 0, 1);
    lookAt(0, 0);
    EXPECT_EQ(mGrid.visibleCunks(), 2);
    EXPECT_TRUE(stone->shown());

    lookAt(0, 0, 1);
    EXPECT_LE(mGrid.visibleChunks().size(), 2);
    for (const Chunk* chunk : mGrid.visibleChunks()) {
        EXPECT_TRUE(chunk->terrainVertexFragment()) << "there is room for it now";
    }

    cramped.terrainPass()->dispose();
    lookAt(300, 0);
    EXPECT_FALSE(stone->shown());
}

TEST_F(Chunks, RewriteReachesEachObjectOnce) {
    const Ref<Stone> stone = addStone(8, 0, 2);
    lookAt(8, 0);
    mGrid.getChunk(0, 0)->setForceGeoUpdate(true);
    mGrid.getChunk(1, 0)->setForceGeoUpdate(true);
    lookAt(8, 0);
    lookAt(8, 0);
    // Two chunks ask for the rewrite and two updates follow, but the stone is told once.
    EXPECT_EQ(stone->geoUpdates, 1);
}

} // namespace
} // namespace quellan::test
