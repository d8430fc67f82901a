/*
 * Renders the ground and what lies on it, and compares single pixels, draw counts and buffer
 * contents with values worked out by hand. A test shapes the ground, shows chunks through the
 * ChunkManager, adds the passes it needs and then calls shoot for a picture or cost for the
 * counters of a frame. The alpha of the picture carries the weight of the water, so the passes
 * drawn over the terrain have to leave it as it is. Plain textures and a light from straight above
 * keep the expected colours simple; tests that need more change the sun, the textures or the
 * options first.
 */
#include <gtest/gtest.h>

#include <array>
#include <bit>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

#include "game/world/PassTest.h"
#include "game/world/decals/ColonyMarkerRenderer.h"
#include "game/world/decals/ColonyMarkerSprite.h"
#include "game/world/decals/DynamicShadowRenderer.h"
#include "game/world/decals/GroundSpriteRenderer.h"
#include "game/world/decals/ShadowMapRenderer.h"
#include "game/world/decals/SpriteManager.h"
#include "game/world/decals/StaticShadowRenderer.h"
#include "game/world/decals/StaticShadowSprite.h"
#include "game/world/decals/TerrainSprite.h"
#include "game/world/ground/CloudShadowRenderer.h"
#include "game/world/ground/StormRenderer.h"
#include "game/world/ground/TerrainRenderer.h"
#include "game/world/ground/TrackHighlight.h"
#include "game/world/ground/TrackHighlightRenderer.h"
#include "game/world/ground/WaterRenderer.h"
#include "game/world/ground/WoodRenderer.h"
#include "game/world/terrain/ChunkManager.h"
#include "game/world/terrain/GroundSpriteRecords.h"
#include "game/world/terrain/MapData.h"
#include "harness/SampleMeshes.h"
#include "harness/Warnings.h"
#include "harness/game/TestMap.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/utils/Globals.h"

namespace quellan::test {
namespace {

// A normal map stores -1 to 1 as 0 to 255, so 0x80 is about 0 and 0xFF is 1: this one points
// straight away from the surface.
constexpr std::uint32_t FLAT_NORMAL = 0xFF8080FF;
/// A colour on dry land, where the weight of the water is a tenth.
constexpr std::uint32_t ashore(std::uint32_t color) {
    return (color & 0xFFFFFF) | 0x1A000000;
}

/// One chunk around the origin. Its ground is green, its rock red and its sand blue, all lit at exactly 1.
class GroundPass : public PassTest {
protected:
    using PassTest::PassTest;

    void SetUp() override {
        // Ambient and diffuse light add up to 1 where the ground faces the light, so a texture's
        // colour arrives unchanged.
        for (const auto& [name, value] :
             {std::pair("ambient", 0.2), {"diffuse", 0.8}, {"texScale1", 0.5}, {"texScale2", 1.5}}) {
            Globals::instance().setValue(name, value);
        }
        const WorldSettings& look = WorldSettings::instance();
        provide(look.veskTex(), plainTexture(GREEN));
        provide(look.rockTex(), plainTexture(RED));
        provide(look.sandTex(), plainTexture(BLUE));
        provide(look.veskNormalTex(), plainTexture(FLAT_NORMAL));
        add<TerrainRenderer>();
        // Comes after the textures and the renderer are in place. Tests that swap a texture or add
        // the water afterwards call it again.
        WorldSettings::instance().tell();
    }

    // Returns the member, so a test tilts the light by setting sun before it takes a picture.
    V3D light() const override { return sun; }
    Renderer* terrainPass() override { return &TerrainRenderer::instance(); }
    Renderer* ribbonPass(RibbonPass) override { return &TrackHighlightRenderer::instance(); }
    Renderer* groundSpriteLayer(int index) override { return index == 0 ? lowSprites : highSprites; }

    // Adds the chunk directly, whatever the camera sees, so a test decides alone which chunks hold
    // blocks.
    static void show(int cx = 0) { ChunkManager::instance().addChunk(*ChunkManager::instance().getChunk(cx, 0)); }
    static void hide(int cx = 0) { ChunkManager::instance().removeChunk(*ChunkManager::instance().getChunk(cx, 0)); }

    /// Terraces along x: rock, ground, a shelf at half the depth of the sea, and its floor.
    static void showCoast() {
        shapeGround([](int x, int) { return x <= 0 ? 1 : x <= 4 ? -1.4 : -3; });
        show();
        // This has to follow show, which fills the block with the vertices. The only chunk shown
        // lies at the start of the pool, and the first float of a vertex is its x.
        std::vector<float>& pool = TerrainRenderer::instance().vertexBuffer()->cpuCopy();
        for (std::size_t vertex = 0; vertex < Chunk::FLOAT_SIZE; vertex += TerrainVertex::STRIDE) {
            pool[vertex + TerrainVertex::COLOR_OFFSET + 3] = pool[vertex] <= -4 ? 0 : 1;
        }
    }

    template <class Decal>
    static Ref<Decal> place(Ref<Decal> decal, Renderer& pass) {
        // The decal needs the buffers of its pass before it joins the chunks, since a chunk that
        // is already shown may make it visible at once.
        decal->init(pass.vertexBuffer(), pass.indexBuffer());
        ChunkManager::instance().addChunkObject(*decal, decal->pos().x, decal->pos().z, decal->halfHeight());
        return decal;
    }

    void addSpriteLayers() {
        provideAtlas("spritesheets/compress/groundsprites01.atlas", "07", quadrants());
        provideAtlas("spritesheets/normal/groundnormals01.atlas", "07", platform::Picture::filled(2, 2, FLAT_NORMAL));
        lowSprites = &add(make<GroundSpriteRenderer>());
        highSprites = &add(make<GroundSpriteRenderer>());
        setOption(LocalSettings::GROUNDDETAIL, true);
    }

    V3D sun = V3D::Y_AXIS;
    Ref<GroundSpriteRenderer> lowSprites;
    Ref<GroundSpriteRenderer> highSprites;
};

TEST_F(GroundPass, TheTerrainMixesRockGroundAndSandAndLeavesTheWeightOfTheWater) {
    showCoast();
    const platform::Picture picture = shoot();
    // The samples keep clear of the cells where the values blend: x from -4 to -3 between rock and
    // ground, 0 to 1 and 4 to 5 at the steps.
    EXPECT_TRUE(showsAt(picture, -6, 0, ashore(RED)));
    EXPECT_TRUE(showsAt(picture, -2, 0, ashore(GREEN)));
    // Halfway down, ground and sand share the colour evenly, 0x80 each, and the weight is 0xCE,
    // 206 of 255 or about 0.81.
    EXPECT_TRUE(showsAt(picture, 2.5, 0, 0xCE008080));
    EXPECT_TRUE(showsAt(picture, 7, 0, BLUE));
}

TEST_F(GroundPass, TheTerrainIsLitByItsSlopeAndItsBumpsAndDarkenedByItsShadow) {
    struct Case {
        const char* name;
        TerrainVertex vertex;
        std::uint32_t bump;
        /// 255 * shadow * (0.2 + 0.8 * the cosine between the light and the bent normal).
        std::uint32_t green;
    };
    // A vector of length 1. On flat ground the cosine is its y, so the first case gives 255 * (0.2
    // + 0.8 * 0.8) = 214.
    sun = {0.48, 0.8, 0.36};
    show();
    for (const Case& c : {Case{"flat", {}, FLAT_NORMAL, 214},
                          {"in shadow", {.shadow = 0.5}, FLAT_NORMAL, 107},
                          {"slope to +x", {.normal{0.6, 0.8, 0}, .tangent{0.8, -0.6, 0}}, FLAT_NORMAL, 240},
                          {"slope to -z", {.normal{0, 0.8, -0.6}}, FLAT_NORMAL, 137},
                          {"bump to -x", {}, 0xFFCC80E6, 123},
                          {"bump to +z", {}, 0xFF80CCE6, 226}}) {
        provide(WorldSettings::instance().veskNormalTex(), plainTexture(c.bump));
        WorldSettings::instance().tell();
        std::vector<TerrainVertex> chunk(Chunk::SIZE, c.vertex);
        for (int i = 0; i < Chunk::SIZE; ++i) {
            const int row = i / Chunk::NUM_VERTICES;
            chunk[i].position = Float3::from({i % Chunk::NUM_VERTICES - 8.0, 0, row - 8.0});
        }
        // Overwrites the block of the shown chunk. The positions are set as well, because the
        // case's vertex was copied to all of them and the ground would otherwise shrink to a
        // point.
        TerrainRenderer::instance().vertexBuffer()->write(0, chunk);
        EXPECT_TRUE(showsAt(shoot(), 0, 0, ashore(c.green << 8))) << c.name;
    }
}

struct ConstrainedGroundPass : GroundPass {
    ConstrainedGroundPass() : GroundPass(platform::GpuProfile::CONSTRAINED) {}
};

TEST_F(ConstrainedGroundPass, TheTerrainKnowsOnlyGround) {
    showCoast();
    const platform::Picture picture = shoot();
    // Rock and sand fall away on this profile, but the weight of the water is still written.
    EXPECT_TRUE(showsAt(picture, -6, 0, ashore(GREEN)));
    EXPECT_TRUE(showsAt(picture, 7, 0, GREEN));
}

TEST_F(GroundPass, OneDrawReachesToTheLastChunkAndUploadsOnlyAfterAChange) {
    EXPECT_EQ(cost().draws, 0);
    for (const int cx : {0, 1, 2}) {
        show(cx);
    }
    hide(1);
    // The first frame after the change has to upload, and the next one must not. The order of
    // these two calls therefore matters.
    EXPECT_GT(cost().bufferUploads, 0);

    const platform::GpuCounters steady = cost();
    EXPECT_EQ(steady.draws, 1);
    // 16 * 16 cells of two triangles make 512. The draw runs to the end of the last used block, so
    // the hidden chunk in the middle is still counted, though the sample at x = 12 shows nothing
    // of it.
    EXPECT_EQ(steady.triangles, 3 * 512);
    EXPECT_EQ(steady.bufferUploads, 0);
    EXPECT_TRUE(showsAt(shoot(), 12, 0, RenderManager::instance().clearColor()));
}

TEST_F(GroundPass, WaterCoversWhatLiesBelowItByItsDepth) {
    showCoast();
    WorldSettings::instance().overridePhase(2);
    provide("compress/WaterNormal.atf", plainTexture(FLAT_NORMAL));
    clock.run(200);
    // Taken before the water exists, to compare a pixel on land in both pictures bit for bit.
    const platform::Picture dry = shoot();

    add(make<WaterRenderer>());
    WorldSettings::instance().tell();
    RenderManager::instance().setTexDefaultEnvMap(plainTexture(WHITE));
    const platform::Picture wet = shoot();
    EXPECT_TRUE(showsAt(wet, 7, 0, 0x00895943));
    EXPECT_EQ(wet.argbAt(SIDE / 2 - 8, SIDE / 2), dry.argbAt(SIDE / 2 - 8, SIDE / 2));
}

TEST_F(GroundPass, OverlaysFollowTheEraTheOptionsAndTheZoom) {
    struct Case {
        int era;
        bool options;
        double distance;
        int draws;
    };
    // The bare 3 and 4 in the table are the draws that come on top of these.
    constexpr int TERRAIN = 1, STORM = 1, CLOUD_SHADOW = 1;
    for (const char* texture :
         {"storm", "map/cloud_shadow01", "map/green01", "map/green03", "map/vesk03", "map/vesk04", "map/vesk_nrm03",
          "map/vesk_nrm04", "map/rock02", "map/rock03", "map/sand03", "map/sand04"}) {
        provide(fmt::format("compress/{}.atf", texture), plainTexture(WHITE));
    }
    show();
    add(make<WoodRenderer>(&TerrainRenderer::instance()));
    add(make<StormRenderer>(&TerrainRenderer::instance()));
    add(make<CloudShadowRenderer>(&TerrainRenderer::instance()));
    for (const Case& c : {Case{0, true, 17, TERRAIN + STORM},
                          {0, false, 17, TERRAIN},
                          {0, true, 45, 0},
                          {5, true, 17, TERRAIN + CLOUD_SHADOW + 3},
                          {5, false, 17, TERRAIN},
                          {5, true, 45, CLOUD_SHADOW},
                          {7, true, 15, TERRAIN + 4}}) {
        WorldSettings::instance().overridePhase(c.era);
        setOption(LocalSettings::WEATHER, c.options);
        setOption(LocalSettings::GROUNDDETAIL, c.options);
        zoomTo(c.distance);
        EXPECT_EQ(cost().draws, c.draws) << "era " << c.era << " at " << c.distance;
    }

    // The overlays were given the terrain's renderer, and the last case ended with five draws.
    // Once the terrain is gone, they must not draw either.
    TerrainRenderer::instance().dispose();
    EXPECT_EQ(cost().draws, 0);
}

TEST_F(GroundPass, DecalsCoverSlopesWithoutSpecklesAndKeepTheAlpha) {
    // The lowest possible height is 2 - 1 - 0.8 = 0.2, so the whole chunk is dry and one weight of
    // the water holds for all of it.
    shapeGround([](int x, int z) { return 2 + std::sin(0.7 * x) + 0.8 * std::cos(0.9 * z + 0.3 * x); });
    show();
    lookFrom({5.3, 13.1, -9.7});
    provide("compress/colony_marker.atf", plainTexture(WHITE));
    provide("compress/shadow_soft.atf", plainTexture(BLACK));
    const platform::Picture bare = shoot();
    const auto expectGroundIs = [&bare](std::uint32_t color) {
        const platform::Picture picture = shoot();
        int covered = 0;
        for (int i = 0; i < SIDE * SIDE; ++i) {
            // The bare picture serves as the mask: whatever is not the clear colour there is
            // ground, and the decal has to cover it without a gap.
            if (bare.argbAt(i % SIDE, i / SIDE) != RenderManager::instance().clearColor()) {
                // Ends the lambda at the first wrong pixel instead of reporting thousands. The
                // test itself goes on.
                ASSERT_TRUE(pixelIs(picture, i % SIDE, i / SIDE, ashore(color)));
                ++covered;
            }
        }
        // Without this the check would pass on an empty picture.
        EXPECT_GT(covered, SIDE * SIDE / 2);
    };

    const auto marker = place(make<ColonyMarkerSprite>(0.3, -0.6, 9), add<ColonyMarkerRenderer>());
    expectGroundIs(WHITE);
    add<DynamicShadowRenderer>().dynamicShadow(0.3, -0.6, 9, 0, 30);
    expectGroundIs(BLACK);
    // The dynamic shadow lasted for one frame, so the marker beneath it shows again.
    expectGroundIs(WHITE);
}

TEST_F(GroundPass, APatchCoversItsTurnedFootprintWithinTheMap) {
    struct Case {
        double x, z, halfSize, degrees;
        int columns, rows;
    };
    // The footprint is widened to whole vertices. From -0.5 to 1.5 that means -1, 0, 1 and 2,
    // hence 4 columns.
    for (const Case& c : {Case{0.5, 0.5, 1, 0, 4, 4},
                          {10.3, 20.6, 5, -90, 12, 12},
                          {10.3, 20.6, 5, 45, 16, 16},
                          {511.5, 0.5, 2, 0, 4, 6},
                          {600, 0, 2, 0, 0, 0},
                          {0, 0, 500, 0, 0, 0}}) {
        const auto decal = make<StaticShadowSprite>(c.x, c.z, c.halfSize, c.halfSize, nullptr, c.degrees);
        decal->recreate();
        EXPECT_EQ(decal->vertices(), c.columns * c.rows) << c.x << ", " << c.halfSize;
        EXPECT_EQ(decal->vertexByteArray().size(), decal->vertices() * 5U);
        EXPECT_EQ(decal->indexByteArray().size(), decal->triangles() * 3U);
    }
}

TEST_F(GroundPass, ADecalLiesInItsPoolWhileAChunkShowsItAndLeavesNoGhost) {
    provide("compress/colony_marker.atf", plainTexture(WHITE));
    Renderer& pass = add<ColonyMarkerRenderer>();
    const auto astride = place(make<ColonyMarkerSprite>(8, 0, 2), pass);
    for (int visit = 0; visit < 3; ++visit) {
        show(0);
        show(1);
        hide(0);
        // The marker spans 6 to 10 by -2 to 2, which is 5 * 5 vertices. Two chunks show it, but it
        // takes its place once and keeps it until the second is hidden.
        EXPECT_EQ(pass.vertexBuffer()->cluster().getEnd(), 25);
        hide(1);
        // Back to 0 in each round, so repeated visits do not make the pool grow.
        EXPECT_EQ(pass.vertexBuffer()->cluster().getEnd(), 0);
    }

    show();
    const auto later = place(make<ColonyMarkerSprite>(-4, 0, 2), pass);
    EXPECT_TRUE(showsAt(shoot(), 7, 0, ashore(WHITE)));
    astride->dispose();
    EXPECT_TRUE(showsAt(shoot(), 7, 0, ashore(GREEN)));
    // The block freed by the first marker must not take anything from its neighbour.
    EXPECT_TRUE(showsAt(shoot(), -4, 0, ashore(WHITE)));
}

TEST_F(GroundPass, PatchesBeyondTheLimitAreDroppedAndAllLastOneFrame) {
    provide("compress/shadow_soft.atf", plainTexture(BLACK));
    DynamicShadowRenderer& shadows = add<DynamicShadowRenderer>();
    for (int i = 0; i < 8000; ++i) {
        // From 10.3 to 10.7 the patch stays within one cell and takes two triangles, so 8000
        // patches ask for 16000.
        shadows.dynamicShadow(10.5, 10.5, 0.2);
    }
    shadows.dynamicShadow(0, 0, 600);
    shadows.dynamicShadow(0, 0, 600);
    EXPECT_EQ(cost().triangles, DynamicShadowRenderer::TRIS);

    // Lies wholly beyond the map's edge at 512. Nothing is drawn, which also shows that the
    // patches of the last frame are gone.
    shadows.dynamicShadow(600, 0, 2);
    EXPECT_EQ(cost().draws, 0);
}

TEST_F(GroundPass, GroundSpritesTurnByQuartersAndEndAtTheirEdge) {
    addSpriteLayers();
    show();
    SpriteManager& sprites = SpriteManager::instance();
    // 44 degrees are rounded to no turn and 46 to a quarter turn. The third argument picks the
    // layer: 0.04 goes to the low one, 0.05 to the high one.
    const TerrainSprite* upright = sprites.createSprite(-4, 0, 0.04, 2.5, 9, 7, 44);
    const TerrainSprite* turned = sprites.createSprite(4, 0, 0.05, 2.5, 2.5, 7, 46);
    // The atlas only has the picture 07, so this sprite stays empty.
    EXPECT_EQ(sprites.createSprite(0, 5, 0, 2, 2, 8)->triangles(), 0);
    EXPECT_EQ(upright->targetVertexBuffer(), lowSprites->vertexBuffer().get());
    EXPECT_EQ(turned->targetVertexBuffer(), highSprites->vertexBuffer().get());

    const platform::Picture picture = shoot();
    EXPECT_TRUE(showsAt(picture, -5, 1, ashore(RED)));
    EXPECT_TRUE(showsAt(picture, -3, -1, ashore(WHITE)));
    // The sprite ends at -4 + 2.5 = -1.5, in the middle of a cell. Its mesh covers the whole cell,
    // but the rest of it has to stay bare.
    EXPECT_TRUE(showsAt(picture, -1.3, -1, ashore(GREEN)));
    EXPECT_TRUE(showsAt(picture, 5, 1, ashore(RED)));
    EXPECT_TRUE(showsAt(picture, 3, 1, ashore(BLUE)));

    setOption(LocalSettings::GROUNDDETAIL, false);
    EXPECT_TRUE(showsAt(shoot(), -5, 1, ashore(GREEN)));
}

TEST_F(GroundPass, SpritesThatCameIntoViewFromFarAwayAppearWithTheTerrain) {
    addSpriteLayers();
    const TerrainSprite* sprite = SpriteManager::instance().createSprite(0, 0, 0, 2, 2, 7);
    zoomTo(60);
    // The chunk is shown while the camera is too far away for the terrain. Coming closer has to
    // bring in the sprite without the chunk being shown again.
    show();
    EXPECT_FALSE(sprite->isInjected());
    zoomTo(17);
    EXPECT_TRUE(sprite->isInjected());
}

TEST_F(GroundPass, TheSpritesBlockIsWrittenBackWithoutItsEmptySprites) {
    const GroundSpriteRecord kept{-5, 10.5, -20, 0.25, 2, 5, -135};
    const auto block = [](const IReadWrite& owner) {
        ByteWriter out(std::endian::little);
        owner.write(out);
        return out.bytes();
    };
    GroundSpriteRecords records;
    records.sprites = {{.halfHeight = 0}, kept};
    const Bytes file = block(records);
    ByteReader in(file, std::endian::little);
    SpriteManager::instance().read(in);

    records.sprites = {kept};
    // Comparing bytes covers each field that is written, among them the negative numbers of the
    // kept record.
    EXPECT_EQ(block(SpriteManager::instance()), block(records));
}

TEST_F(GroundPass, SpritesThatCoverTheMapManyTimesOverAreLeftOut) {
    const ExpectWarning warning("ground sprites");
    GroundSpriteRecords records;
    // Each sprite covers 240 * 240 units. 200 of them make 11.5 million, about eleven times the
    // 1024 * 1024 of the map.
    records.sprites.assign(200, {.halfWidth = 120, .halfHeight = 120});
    ByteWriter file(std::endian::little);
    records.write(file);
    const Bytes bytes = file.bytes();
    // A map's table may name the same block again and again.
    for (int block = 0; block < 3; ++block) {
        ByteReader in(bytes, std::endian::little);
        SpriteManager::instance().read(in);
    }

    ByteWriter kept(std::endian::little);
    SpriteManager::instance().write(kept);
    // Fewer than a tenth of one block's bytes may remain after three reads, so the limit holds for
    // all blocks together.
    EXPECT_LT(kept.bytes().size(), bytes.size() / 10);
}

TEST_F(GroundPass, ABakedShadowFallsAwayFromTheLightAndSurvivesALostContext) {
    // A sail that is 4 high at the origin and reaches to z = 4 along the ground, seen from both sides.
    MeshFile sail = triangleMesh();
    sail.geometry.vertices[1].position = {0, 4, 0};
    sail.geometry.vertices[2].position = Float3::from(V3D{-1, 0, 1}.normalized() * 4);
    sail.geometry.indices = {0, 1, 2, 0, 2, 1};
    const auto data = make<MeshData>("sail");
    data->load(sail);
    data->setTexColor(plainTexture(WHITE));
    const auto mesh = make<Mesh3D>(data);

    show();
    StaticShadowRenderer& pass = add<StaticShadowRenderer>();
    const auto bake = make<ShadowMapRenderer>(pass.tex(), mesh, RenderManager::instance().directionalLight());
    const auto decal = place(make<StaticShadowSprite>(0, 0, -5, 5, pass.tex(), -90), pass);
    for (const char* when : {"at first", "after the loss"}) {
        SCOPED_TRACE(when);
        const platform::Picture picture = shoot();
        // 0xBF is 191 of 255: the shadow leaves three quarters of the green.
        EXPECT_TRUE(showsAt(picture, -1.5, 1.5, ashore(0x00BF00)));
        for (const Point lit : {Point{1.5, 1.5}, {-1.5, -1.5}, {-3.5, 3.5}}) {
            EXPECT_TRUE(showsAt(picture, lit.x, lit.y, ashore(GREEN)));
        }
        // What was rendered into the texture is lost with the context. The second round expects
        // the same picture, so the shadow has to be baked again.
        loseAndRecover(gpu, clock);
    }
}

TEST_F(GroundPass, ARouteIsHighlightedWhileItsObjectLives) {
    provide("compress/3D_line_orange.atf", plainTexture(WHITE));
    addColony(1, -10, 0);
    addFactory(2, LocationType{1}, 0, 0);
    addFactory(3, LocationType{1}, 0, 10);
    addFactory(4, LocationType{1}, 10, 0);
    const std::array tracks{&addTrack(1, 2), &addTrack(2, 3), &addTrack(2, 4)};
    // Reads the flags anew at each call, in the order 1-2, 2-3, 2-4.
    const auto highlighted = [&] {
        return std::vector{tracks[0]->highlight(), tracks[1]->highlight(), tracks[2]->highlight()};
    };
    add<TrackHighlightRenderer>();
    RenderManager::instance().setClearColor(0);

    // None of these finds a route: the tracks do not count as own ones, start and end are the
    // same, or there is no location 99. They stay alive to the end and must not disturb the real
    // route.
    const std::array nowhere{make<TrackHighlight>(3, 1, TrackManager::OWN_TRACKS),
                             make<TrackHighlight>(3, 3, TrackManager::ALL_TRACKS),
                             make<TrackHighlight>(3, 99, TrackManager::ALL_TRACKS)};
    EXPECT_EQ(highlighted(), std::vector(3, false));

    const auto route = make<TrackHighlight>(3, 1, TrackManager::ALL_TRACKS);
    // The way from 3 to 1 leads through 2, so the branch to 4 stays dark.
    EXPECT_EQ(highlighted(), (std::vector{true, true, false}));
    zoomTo(60);
    EXPECT_TRUE(showsAt(shoot(), -5, 0, 0x002020FF));
    route->dispose();
    EXPECT_TRUE(showsAt(shoot(), -5, 0, 0));
}

} // namespace
} // namespace quellan::test
