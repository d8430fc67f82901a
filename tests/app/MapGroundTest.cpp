// The ground passes and the effects together, on the baked map.
#include <gtest/gtest.h>

#include <cstddef>
#include <cstdint>
#include <string_view>
#include <utility>
#include <vector>

#include "game/data/TransporterTypes.h"
#include "game/effects/zoom/ZoomLocationRenderer.h"
#include "game/effects/zoom/ZoomTransporterRenderer.h"
#include "game/world/World.h"
#include "game/world/WorldSettings.h"
#include "game/world/entities/Colony.h"
#include "game/world/renderer/WorldRenderer.h"
#include "game/world/terrain/ChunkManager.h"
#include "harness/TestGpu.h"
#include "harness/app/Game.h"
#include "system/gfx/Pass.h"
#include "system/gfx/Renderer.h"
#include "system/gfx/texture/RenderTexture.h"

namespace quellan::test {
namespace {

constexpr V3D COAST{75, 0, 0};

/// Of each layer that has a pool: how many triangles in it have an area, and how far the pool is used.
struct PoolUse {
    std::vector<int> triangles;
    std::vector<int> ends;

    // Entries follow the order of the layers, so two snapshots can be compared element by element.
    // A layer that is no Renderer, has no index buffer or has not used its pool is left out.
    static PoolUse now() {
        PoolUse use;
        const RenderObject& layers = WorldRenderer::instance();
        for (int i = 0; i < layers.numChildren(); ++i) {
            const auto* pass = as<Renderer>(layers.getChildAt(i));
            if (pass && pass->indexBuffer() && pass->indexBuffer()->cluster().getEnd() > 0) {
                const std::vector<std::uint16_t>& indices = pass->indexBuffer()->cpuCopy();
                int count = 0;
                for (std::size_t corner = 0; corner < indices.size(); corner += 3) {
                    // A triangle whose first two corners are the same vertex has no area and draws
                    // nothing: 5, 5, 5 adds 0, while 5, 6, 7 adds 1.
                    count += indices[corner] != indices[corner + 1];
                }
                use.triangles.push_back(count);
                use.ends.push_back(pass->indexBuffer()->cluster().getEnd());
            }
        }
        return use;
    }
};

// Ghosts would show as more triangles at the same place, growth as a pool used further than
// before.
TEST(MapGround, PanningAwayAndBackLeavesNoGhostsAndNoGrowth) {
    // Only the buffers are examined here, so no pixels are needed.
    Game game({.pixels = false});
    game.playToMap();
    // Each journey ends above the same colony at the same distance, which is what makes the
    // snapshots comparable.
    const auto travel = [&game] {
        game.lookAt(Colony::find(2)->pos(), 60);
        game.lookAt(Colony::find(2)->pos());
        game.lookAt(COAST, 30);
        game.lookAt(Colony::find(1)->pos());
        return PoolUse::now();
    };
    const PoolUse first = travel();
    // Guards against a comparison of empty lists, which would be equal whatever the pools held.
    EXPECT_GE(first.triangles.size(), 4U);
    // A second round whose result is not needed: a small leak adds up before the third is
    // measured.
    travel();
    const PoolUse later = travel();
    EXPECT_EQ(later.triangles, first.triangles);
    EXPECT_EQ(later.ends, first.ends);
}

TEST(MapGround, DivingFromTheOverviewLeavesNoHoles) {
    Game game({.width = 2520, .height = 1080, .pixels = false});
    game.playToMap();
    // The overview around this colony holds more chunks and more sprites than the pools do.
    const V3D goal = Colony::find(16)->pos();
    game.lookAt(goal);
    // The reference has to be taken before the overview has filled the pools.
    const PoolUse direct = PoolUse::now();
    // Two overlapping views from a distance of 85 make chunks come and go while the pools are
    // full.
    game.lookAt(goal + V3D{-130, 0, -100}, 85);
    game.lookAt(goal + V3D{-60, 0, -100}, 85);

    CameraController& rig = World::instance().cameraController();
    // The camera flies down by itself instead of being placed, so chunks must be given up and
    // taken on along the way.
    rig.setTarget(goal);
    rig.zoomToDefault();
    game.run(1500);
    // A visible chunk without a fragment would be a hole in the ground.
    for (const Chunk* chunk : ChunkManager::instance().visibleChunks()) {
        EXPECT_TRUE(chunk->terrainVertexFragment()) << chunk->xIndex() << ", " << chunk->yIndex();
    }
    // Only triangles are compared, since the overview may have pushed the ends of the pools
    // further than the direct way did.
    EXPECT_EQ(PoolUse::now().triangles, direct.triangles);
}

TEST(MapGround, TheZoomedOutMapFindsTheIconsOfLocationsAndTransporters) {
    Game game({.pixels = false});
    game.playToMap();
    // Writes the sprite into a free place of the pool and looks whether the vertices changed. A
    // sprite that is not found leaves them as they were.
    const auto finds = [](BillboardRenderer& pool, std::string_view sprite) {
        const std::vector<float> before = pool.vertexBuffer()->cpuCopy();
        pool.setBillboard(pool.free(), {}, {sprite});
        return pool.vertexBuffer()->cpuCopy() != before;
    };
    EXPECT_TRUE(finds(ZoomLocationRenderer::instance(), "ui_ring_halfcircle"));
    EXPECT_TRUE(finds(ZoomTransporterRenderer::instance(), TransporterTypes::getTransporterIcon(1)));
}

TEST(MapGround, GroundAndSeaReachTheCornersOfAWideWindow) {
    Game game({.width = 336, .height = 144, .pixels = true});
    game.playToMap();
    WorldSettings::instance().overridePhase(7);
    for (const double distance : {19.9, 34.9}) {
        game.lookAt({COAST.x - 3, 0, COAST.z - 1}, distance);
        // Called for its drawing alone. What is examined is the scene's render target, where the
        // overlay cannot hide a gap.
        game.picture();
        const platform::Picture scene = TestGpu::read(RenderManager::instance().renderTarget());
        for (int x = 0; x < scene.width; ++x) {
            // A value of 0 is transparent black, a spot that no pass has covered. ASSERT stops at
            // the first such column instead of reporting up to 336 of them.
            ASSERT_NE(scene.argbAt(x, 0), 0U) << "column " << x << " from " << distance;
        }
        // The sea lies on the left. Its bare floor would leave an alpha of 1.
        EXPECT_LT(scene.argbAt(0, 0) >> 24, 0x80U) << distance;
    }
}

/// The share of the pixels in which the scene changes when the camera stops where it is.
double changeOnStopping(Game& game) {
    const auto scene = [] {
        Game::picture();
        return TestGpu::read(RenderManager::instance().renderTarget());
    };
    const platform::Picture inMotion = scene();
    CameraController& rig = World::instance().cameraController();
    // Makes the smoothed position the goal, so the camera has arrived where it is now. The real
    // goal is kept to be put back below, and the distance is treated in the same way.
    const Base3D goal = std::exchange(rig.targetBase(), rig.smoothTargetBase());
    const double goalDistance = rig.distance();
    rig.setDistance(rig.smoothDistance());
    // No time passes in these frames, so what depends on the camera can adapt without the flight
    // moving on.
    game.frame(0);
    game.frame(0);
    const platform::Picture atRest = scene();
    // The flight has to go on from here, as the caller measures the next frame of the same
    // journey.
    rig.targetBase() = goal;
    rig.setDistance(goalDistance);

    int changed = 0;
    for (int y = 0; y < atRest.height; ++y) {
        for (int x = 0; x < atRest.width; ++x) {
            changed += inMotion.argbAt(x, y) != atRest.argbAt(x, y);
        }
    }
    // At 320 by 180 there are 57,600 pixels, so the limit of 0.01 is reached at 576 changed ones.
    return static_cast<double>(changed) / (atRest.width * atRest.height);
}

TEST(MapGround, AFlyingCameraSeesWhatItWouldSeeAtRest) {
    Game game({.width = 320, .height = 180, .pixels = true});
    game.playToMap();
    WorldSettings::instance().overridePhase(7); // The flight begins and ends over water.
    for (const double height : {17, 34}) {
        game.lookAt(COAST, height);
        CameraController& rig = World::instance().cameraController();
        rig.setTarget(COAST + V3D{-400, 0, 200});
        rig.zoomToMin();
        // The first frames of a flight are measured one by one, while the view still changes from
        // each to the next.
        for (int frame = 0; frame < 12; ++frame) {
            game.frame();
            EXPECT_LT(changeOnStopping(game), 0.01) << "frame " << frame << " from " << height;
        }
    }
}

} // namespace
} // namespace quellan::test
