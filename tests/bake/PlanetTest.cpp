// Reads the baked map with the client's readers, and checks what the client, the tutorials and the economy take for
// granted.

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "bake/Folders.h"
#include "bake/frame/Source.h"
#include "game/world/data/Track.h"
#include "game/world/data/TrackManager.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/entities/Factory.h"
#include "game/world/terrain/ChunkManager.h"
#include "game/world/terrain/Load.h"
#include "game/world/terrain/MapFile.h"
#include "system/gfx/texture/TextureFile.h"

namespace quellan::test {
namespace {

// Serves twice: as the greatest horizontal distance from the origin that a point on a track may
// have, and as half the side of the square over which the ribbon check moves its view.
constexpr double REACH = 460;
constexpr int RIBBON_POOL_TRIANGLES = 20480;
/// Half the side of the square of chunks that the widest view shows.
constexpr double WIDEST_VIEW = 104;

std::string bakedFile(const std::string& path) {
    return bake::readWholeFile(bakedFolder() / path);
}

// The view borrows the string's storage, so the string must outlive it. This is why the callers
// keep the file in a named variable rather than passing the result of bakedFile straight in.
ByteView bytesOf(const std::string& file) {
    return {reinterpret_cast<const uint8_t*>(file.data()), file.size()};
}

/// The types of the locations that can be reached from a colony without leaving its region.
std::set<int> typesWithinReach(const Colony& colony) {
    // A flood fill. An id enters seen at the moment it is pushed, so a location with several
    // neighbours is still visited once and loops in the network end. The colony itself is the
    // first to be visited, so its own type is among those returned.
    std::set<int> types;
    std::set<int> seen{colony.id()};
    for (std::vector<int> open{colony.id()}; !open.empty();) {
        const Location* here = Location::find(open.back());
        open.pop_back();
        types.insert(here->type());
        for (const int next : here->getConnectedLocations()) {
            // The region is tested before the insertion, so locations of other regions are neither
            // entered nor crossed, even where a way through them leads back.
            if (Location::find(next)->colonyId() == colony.id() && seen.insert(next).second) {
                open.push_back(next);
            }
        }
    }
    return types;
}

void expectPlayableRegions() {
    // A failed ASSERT leaves only this helper, not the test that calls it, so the track and ribbon
    // checks still run.
    ASSERT_EQ(EntityManager::instance().colonies().size(), 36U);
    for (const auto& [id, colony] : EntityManager::instance().colonies()) {
        SCOPED_TRACE(fmt::format("colony {}", id));
        EXPECT_EQ(typesWithinReach(*colony).size(), 42U);
        std::set<int> adjoining;
        // Direct neighbours only, and unlike the flood fill without regard to their region.
        for (const int next : colony->getConnectedLocations()) {
            adjoining.insert(Location::find(next)->type());
        }
        EXPECT_TRUE(adjoining.contains(1) && adjoining.contains(4));
    }
}

void expectTracksOnOpenGround() {
    for (const auto& [key, track] : TrackManager::instance().tracks()) {
        // 1/32 is a power of two, so the sum carries no rounding error and t reaches exactly 1.
        // That makes 33 points, both ends included.
        for (double t = 0; t <= 1; t += 1.0 / 32) {
            const V3D point = track->getPoint(t);
            ASSERT_TRUE(point.y > 0 && point.y < 3 && std::hypot(point.x, point.z) <= REACH) << point.toString();
        }
    }
}

void expectRibbonsToFitTheirPool() {
    std::vector<std::pair<GroundBounds, int>> ribbons;
    for (const auto& [key, track] : TrackManager::instance().tracks()) {
        // The whole ribbon is counted wherever a part of its bounds is in view, so the sums below
        // are upper limits.
        ribbons.emplace_back(track->bounds(), track->ribbon().triangles());
        // A ribbon without triangles would add nothing to the sums and let the pool check pass for
        // the wrong reason.
        ASSERT_GT(ribbons.back().second, 0);
    }
    // Steps from -460 to 436, the last value below 460, which gives 29 places each way and 841
    // views in all.
    for (double x = -REACH; x < REACH; x += 32) {
        for (double z = -REACH; z < REACH; z += 32) {
            int triangles = 0;
            for (const auto& [area, count] : ribbons) {
                // Two rectangles overlap when they do so on both axes. Around x = -460 the view
                // spans -564 to -356, so a track whose minX is -356 merely touches it and is left
                // out.
                const bool inView = area.maxX > x - WIDEST_VIEW && area.minX < x + WIDEST_VIEW &&
                                    area.maxZ > z - WIDEST_VIEW && area.minZ < z + WIDEST_VIEW;
                triangles += inView ? count : 0;
            }
            ASSERT_LE(triangles, RIBBON_POOL_TRIANGLES) << "around " << x << ", " << z;
        }
    }
}

// One test, since loading the map takes longer than all the checks.
TEST(PlanetTest, IsFitToPlayOn) {
    const std::string file = bakedFile("map/quellan.dat");
    const auto container = Load::inflate(bytesOf(file));
    ChunkManager::instance().init();
    // The blocks fill the singletons that the three checks then query, so the whole table has to
    // be read first.
    for (const MapBlock& block : readMapTable(*container)) {
        Load::readBlock(container, block);
    }

    expectPlayableRegions();
    expectTracksOnOpenGround();
    expectRibbonsToFitTheirPool();
}

TEST(PlanetTest, GroundSpriteAtlasesShareTheirRectangles) {
    const auto regions = [](const std::string& path) {
        const std::string text = bakedFile("spritesheets/" + path + ".atlas");
        // Drops what stands before the first "size:", so the atlases may differ there. Without
        // that word find gives npos, substr throws, and the test fails.
        return text.substr(text.find("size:"));
    };
    for (const std::string number : {"01", "02", "03"}) {
        EXPECT_EQ(regions("compress/groundsprites" + number), regions("compress/groundsprites01"));
        EXPECT_EQ(regions("normal/groundnormals" + number), regions("compress/groundsprites01"));
    }
}

TEST(PlanetTest, DecalsAndRibbonsHaveEmptyMargins) {
    constexpr int RED = 2;
    constexpr int ALPHA = 3;
    // sides and ends are shares of the width and the height, measured from both opposite edges.
    // channel is the byte's offset within a BGRA texel. With ends at 0 the top and bottom rows are
    // not checked, since no distance is below 0.
    struct Margins {
        const char* name;
        int channel;
        double sides;
        double ends;
    };
    for (const Margins& margins :
         {Margins{"colony_marker", ALPHA, 0.01, 0.01}, Margins{"shadow_soft", ALPHA, 0.02, 0.02},
          Margins{"beam", RED, 0.01, 0.01}, Margins{"vesk_path", ALPHA, 0.3, 0},
          Margins{"vesk_path_digital", ALPHA, 0.35, 0}, Margins{"3D_line_orange", ALPHA, 0.3, 0}}) {
        const std::string file = bakedFile(fmt::format("compress/{}.atf", margins.name));
        const TextureFile texture = readTextureFile(bytesOf(file), false);
        ASSERT_EQ(texture.format, platform::TextureFormat::BGRA);
        int marked = 0;
        for (int i = 0; i < texture.width * texture.height; ++i) {
            const int row = i / texture.width;
            // Measured at the middle of the texel. In a texture 64 wide with sides of 0.3, column
            // 18 lies at 0.289 and is in the margin, while column 19 lies at 0.305 and is not. So
            // 19 columns on each side must be empty.
            const double u = (i % texture.width + 0.5) / texture.width;
            const double v = (row + 0.5) / texture.height;
            const bool inMargin = std::min(u, 1 - u) < margins.sides || std::min(v, 1 - v) < margins.ends;
            // Counted rather than expected one by one, so that a faulty texture gives one message
            // instead of thousands.
            marked += inMargin && texture.data[4 * i + margins.channel] != 0 ? 1 : 0;
        }
        EXPECT_EQ(marked, 0) << margins.name;
    }
}

} // namespace
} // namespace quellan::test
