/*
 * Checks how heights and normals are read between the vertices of the map, at its edge and beyond
 * it.
 */
#include <gtest/gtest.h>

#include <vector>

#include "game/world/terrain/MapData.h"
#include "harness/MathMatchers.h"
#include "harness/game/TestMap.h"
#include "support/Numbers.h"

namespace quellan::test {
namespace {

TEST(HeightField, MixesTheCornersOfACellAndIsZeroOutside) {
    shapeGround([](int x, int z) { return 5 + x % 2 * 2.0 + z % 2 * 4.0; });
    const HeightField& ground = MapData::instance();
    EXPECT_EQ(ground.getHeight(1, 0), 7);
    // Halfway along x the height is 6, and a quarter of the 4 along z adds 1.
    EXPECT_EQ(ground.getHeight(0.5, 0.25), 7);
    EXPECT_EQ(ground.getHeight(510.5, 0), 6);
    for (const double outside : {511.0, -512.5, NOT_A_NUMBER, INFINITE}) {
        EXPECT_EQ(ground.getHeight(outside, 0), 0);
        EXPECT_EQ(ground.getHeight(0, outside), 0);
        EXPECT_TRUE(isNear(ground.getNormal(outside, outside), V3D::Y_AXIS));
    }

    const V3D hit = ground.hitTest({0, -3, 0}, {1, 40, 0});
    // The search may stop slightly below the ground, by less than 0.11, and the direction need not
    // have length 1.
    EXPECT_TRUE(hit.y <= 7 && hit.y > 6.89) << hit.y;
    // A level ray never meets the ground, so its start comes back.
    EXPECT_EQ(ground.hitTest({1, 0, 0}, {0, 40, 0}), (V3D{0, 40, 0}));
}

TEST(HeightField, NormalsAreMixedAndClampedToTheEdge) {
    std::vector<TerrainVertex> vertices(HeightField::NUM_VERTICES * HeightField::NUM_VERTICES);
    vertices.back().normal = {2, 0, 0};
    HeightField ground;
    ground.setVertices(vertices);
    EXPECT_TRUE(isNear(ground.getNormal(600, 600), V3D::X_AXIS));
    // Halfway between the upright normal at 511 and {2, 0, 0} at 512 lies {1, 0.5, 0}.
    EXPECT_TRUE(isNear(ground.getNormal(511.5, 512), V3D{2, 1, 0}.normalized()));
}

} // namespace
} // namespace quellan::test
