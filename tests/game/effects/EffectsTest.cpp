/*
 * Renders the visual effects on a test GPU and judges them by pixels, draw calls, triangles and
 * buffer uploads. A test adds an effect to the scene, sets the era, options, clock or camera it
 * depends on, then takes a picture and measures the area that differs from black or from an
 * earlier picture. Post-processing is tested on a full-screen picture instead, since it alters
 * what is already drawn. A second fixture shows the zoomed-out map with its marks, rings and
 * bands, whose slots are limited and are handed on when freed.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "game/effects/SpriteRenderer.h"
#include "game/effects/VideoSpriteRenderer.h"
#include "game/effects/particles/CloudParticleRenderer.h"
#include "game/effects/particles/DustParticleRenderer.h"
#include "game/effects/particles/Fireworks.h"
#include "game/effects/particles/FlareRenderer.h"
#include "game/effects/particles/HabitatRainParticleRenderer.h"
#include "game/effects/particles/RainParticleRenderer.h"
#include "game/effects/particles/SmokeParticleRenderer.h"
#include "game/effects/particles/SnowParticleRenderer.h"
#include "game/effects/post/PostProcessingRenderer.h"
#include "game/effects/zoom/ConnectionRenderer.h"
#include "game/effects/zoom/ZoomGroundRenderer.h"
#include "game/effects/zoom/ZoomLocationRenderer.h"
#include "game/effects/zoom/ZoomRenderer.h"
#include "game/world/PassTest.h"
#include "harness/FakeServer.h"
#include "harness/FakeVideo.h"
#include "harness/game/TestMap.h"
#include "system/gfx/pass/QuadRenderer.h"

namespace quellan::test {
namespace {

using platform::Picture;

/// In front of black, with a plain white square for every particle.
class Effects : public PassTest {
protected:
    void SetUp() override {
        RenderManager::instance().setClearColor(BLACK);
        for (const char* path : {"compress/dust2_32.atf", "compress/flare1.atf", "bitmap/flare2.png"}) {
            provide(path, plainTexture(WHITE));
        }
    }

    /// The box in x and z around all that differs between two pictures from above.
    static Rectangle changedArea(const Picture& before, const Picture& after) {
        // The corners start out crossed, so the first differing pixel sets both. Where nothing
        // differs, width and height stay at -2 * SPAN, which the tests rely on isEmpty to report.
        Point low{SPAN, SPAN};
        Point high{-SPAN, -SPAN};
        for (int i = 0; i < SIDE * SIDE; ++i) {
            // The mask drops alpha, so only a change of colour counts.
            if (((before.argbAt(i % SIDE, i / SIDE) ^ after.argbAt(i % SIDE, i / SIDE)) & 0xFFFFFF) != 0) {
                const int row = i / SIDE;
                // Takes the centre of the pixel and maps the picture to -SPAN / 2 up to SPAN / 2.
                // Rows count downwards while z grows upwards, hence the swapped subtraction. The
                // rectangle's y therefore holds the lowest z.
                const Point place{((i % SIDE + 0.5) / SIDE - 0.5) * SPAN, (0.5 - (row + 0.5) / SIDE) * SPAN};
                low = {std::min(low.x, place.x), std::min(low.y, place.y)};
                high = {std::max(high.x, place.x), std::max(high.y, place.y)};
            }
        }
        return {low.x, low.y, high.x - low.x, high.y - low.y};
    }
    static Rectangle litArea() { return changedArea(Picture::filled(SIDE, SIDE, BLACK), shoot()); }

    // An empty area fails too, so an effect that draws nothing cannot pass as lying within its
    // limits. For upright rectangles, two opposite corners are enough to check.
    static testing::AssertionResult liesWithin(const Rectangle& area, const Rectangle& limit) {
        if (!area.isEmpty() && limit.contains({area.x, area.y}) && limit.contains({area.right(), area.bottom()})) {
            return testing::AssertionSuccess();
        }
        return testing::AssertionFailure()
               << "x " << area.x << " to " << area.right() << ", z " << area.y << " to " << area.bottom();
    }

    void fillSceneWith(const Picture& picture) {
        add(make<QuadRenderer>()).setTex(textureOf(picture));
        RenderManager::instance().addRenderChild(&PostProcessingRenderer::instance());
    }
    /// Upright stripes of two pixels, too dark to bloom.
    static Picture stripes() {
        Picture picture = Picture::filled(SIDE, SIDE);
        for (int i = 0; i < SIDE * SIDE; ++i) {
            // The index stands in for the column, which works only while SIDE is a multiple of 4.
            // Otherwise each row would start at another phase and the stripes would slant.
            picture.setArgb(i % SIDE, i / SIDE, i % 4 < 2 ? BLACK : 0xFF000080);
        }
        return picture;
    }
    // Column 64 is black and column 66 has blue 0x80 in the stripes, so a sharp row gives 128 and
    // a fully blurred one 0. The casts come before the subtraction because unsigned values would
    // wrap.
    static int contrastInRow(const Picture& picture, int y) {
        return std::abs(int(picture.argbAt(64, y) & 0xFF) - int(picture.argbAt(66, y) & 0xFF));
    }
};

TEST_F(Effects, WithoutDepthOfFieldTheSceneIsCopiedExactlyAndUpright) {
    fillSceneWith(quadrants(SIDE));
    EXPECT_EQ(TestGpu::render().pixels, quadrants(SIDE).pixels);
}

TEST_F(Effects, DepthOfFieldBlursTheTopAndBottomUntilTheMapZoomsOut) {
    fillSceneWith(stripes());
    setOption(LocalSettings::DOF, true);
    const Picture near = TestGpu::render();
    EXPECT_NEAR(contrastInRow(near, SIDE / 2), 128, 2);
    // The blur grows from the middle row outwards: a quarter of the way down, 0.7 of the contrast
    // is left, about 90 of 128, and on the last row none.
    EXPECT_NEAR(contrastInRow(near, SIDE / 4), 128 * 0.7, 3);
    EXPECT_NEAR(contrastInRow(near, SIDE - 1), 0, 2);
    // One draw is the picture itself, the other seven belong to the post-processing.
    EXPECT_EQ(cost().draws, 1 + 7);

    zoomTo(45);
    EXPECT_NEAR(contrastInRow(TestGpu::render(), SIDE - 1), 128 * 0.8, 4);
}

TEST_F(Effects, BloomBrightensAlsoAfterAResizeAndALostContext) {
    // Bloom lifts the grey from 0x80 to 0x86, that is from 128 to 134.
    constexpr std::uint32_t GREY_WITH_BLOOM = 0xFF868686;
    fillSceneWith(Picture::filled(2, 2, 0xFF808080));
    setOption(LocalSettings::DOF, true);
    EXPECT_TRUE(pixelIs(TestGpu::render(), 64, 64, GREY_WITH_BLOOM, 1));

    gpu.window().resize(200, 90);
    clock.frame();
    // Looks at the last pixel of the 200 by 90 window, which a target still at the old size would
    // not fill properly.
    EXPECT_TRUE(pixelIs(TestGpu::render(), 199, 89, GREY_WITH_BLOOM, 1));
    EXPECT_EQ(PostProcessingRenderer::instance().texDistort()->width(), 200);
    loseAndRecover(gpu, clock);
    EXPECT_TRUE(pixelIs(TestGpu::render(), 199, 89, GREY_WITH_BLOOM, 1));
}

TEST_F(Effects, SmokeOnlyBendsThePictureDownwindOfItsStack) {
    provide("compress/big_dust_128_nrm.atf", plainTexture(RED));
    fillSceneWith(stripes());
    SmokeParticleRenderer& smoke = add(make<SmokeParticleRenderer>());
    smoke.setBase(Base3D{.pos = {5, 0, 0}});
    // With depth of field off, the smoke leaves the picture untouched although it is in the scene.
    EXPECT_EQ(TestGpu::render().pixels, stripes().pixels);

    setOption(LocalSettings::DOF, true);
    const Picture shimmering = TestGpu::render();
    smoke.setVisible(false);
    // Compares the same scene with and without smoke, so the blur of the post-processing cancels
    // out. The limit runs from x 1.4 to 5.7 around a stack at 5, so the bending reaches mainly
    // towards smaller x.
    EXPECT_TRUE(liesWithin(changedArea(TestGpu::render(), shimmering), {1.4, -2.1, 4.3, 4.2}));
}

TEST_F(Effects, FlaresShowOnceAndOnlyFromTheFront) {
    FlareRenderer& flares = add<FlareRenderer>();
    flares.addFlare({0, 0, 0}, V3D::INV_Y_AXIS, 1.5);
    // This flare faces away from the camera. At z 10 it lies outside the limit below, so the check
    // would fail if it showed.
    flares.addFlare({0, 0, 10}, V3D::Y_AXIS);
    const Rectangle lit = litArea();
    EXPECT_TRUE(liesWithin(lit, {-3, -3, 6, 6}));
    EXPECT_GT(lit.width, 5.5);
    // The picture taken by litArea has used the flares up, so the next frame has none to draw.
    EXPECT_EQ(cost().draws, 0);

    for (int i = 0; i < FlareRenderer::MAX_FLARES; ++i) {
        flares.addFlare({}, V3D::Y_AXIS);
    }
    EXPECT_EQ(flares.addFlare({}, V3D::Y_AXIS), FlareRenderer::NO_SLOT);
    // Flares that face away still count here, two triangles each, because they are submitted all
    // the same.
    EXPECT_EQ(cost().triangles, 2 * FlareRenderer::MAX_FLARES);
}

TEST_F(Effects, WeatherFollowsTheEraTheOptionsAndTheZoomAndUploadsOnce) {
    struct Case {
        int era;
        bool weather;
        double distance;
        int quads;
    };
    constexpr int RAIN = 4096, HABITAT_RAIN = 4096;
    provideAtlas("spritesheets/compress/clouds01.atlas", "cloud", quadrants());
    add(make<RainParticleRenderer>());
    add(make<HabitatRainParticleRenderer>());
    add(make<CloudParticleRenderer>());
    // The second case differs from the first in the option alone, so its 0 can come from nothing
    // else.
    for (const Case& c : {Case{2, true, 17, RAIN + HABITAT_RAIN + 256},
                          {2, false, 17, 0},
                          {3, true, 45, HABITAT_RAIN},
                          {7, true, 17, 40},
                          {0, true, 17, 0}}) {
        WorldSettings::instance().overridePhase(c.era);
        setOption(LocalSettings::WEATHER, c.weather);
        zoomTo(c.distance);
        EXPECT_EQ(cost().triangles, 2 * c.quads) << "era " << c.era << " at " << c.distance;
        clock.advance(500);
        // The first frame of a case may upload its buffers. Half a second later the particles have
        // moved on, and that must need no new buffer data.
        EXPECT_EQ(cost().bufferUploads, 0);
    }
}

TEST_F(Effects, RainGoesWithTheCameraButKeepsClearOfTheHabitat) {
    WorldSettings::instance().overridePhase(2);
    setOption(LocalSettings::WEATHER, true);
    const auto around = make<HabitatRainParticleRenderer>();
    add(around);
    // From the usual view over the middle nothing is lit, which shows the gap this rain leaves
    // there.
    EXPECT_TRUE(litArea().isEmpty());
    lookFrom({0, 40, -110});
    EXPECT_FALSE(litArea().isEmpty());
    // Takes the first rain away, so that the pictures below show the camera's own rain alone.
    around->dispose();

    add(make<RainParticleRenderer>());
    WorldSettings::instance().tell();
    lookFrom({400, 20, -300});
    const Picture earlier = shoot();
    clock.frame(100);
    // The camera is now far from the origin, and the change spans more than half of the picture,
    // so the rain must have come along and be falling across the view.
    EXPECT_GT(changedArea(earlier, shoot()).width, SPAN / 2);
}

TEST_F(Effects, NoCloudHidesTheMapHoweverNearItPasses) {
    constexpr int ROUND_MS = 100'000;
    constexpr int STEP_MS = 1000;
    provideAtlas("spritesheets/compress/clouds01.atlas", "cloud", Picture::filled(2, 2, WHITE));
    add(make<CloudParticleRenderer>());
    setOption(LocalSettings::WEATHER, true);
    WorldSettings::instance().overridePhase(7);
    // Returns the largest share of the picture that clouds cover in any of 100 pictures taken one
    // second apart. The clouds are white on black here, so the blue channel alone tells whether a
    // pixel is more than half covered.
    const auto mostHidden = [&](double distance) {
        lookFrom({0, distance, -distance});
        std::ptrdiff_t most = 0;
        for (int time = 0; time < ROUND_MS; time += STEP_MS) {
            clock.advance(STEP_MS);
            Utils::update();
            const Picture sky = shoot();
            std::ptrdiff_t hidden = 0;
            for (int i = 0; i < SIDE * SIDE; ++i) {
                hidden += (sky.argbAt(i % SIDE, i / SIDE) & 0xFF) > 0x80 ? 1 : 0;
            }
            most = std::max(most, hidden);
        }
        return double(most) / (SIDE * SIDE);
    };
    EXPECT_LT(mostHidden(17), 0.1);
    EXPECT_LT(mostHidden(21), 0.1);
    // Shows that clouds are drawn at all, without which the two upper limits above would prove
    // nothing.
    EXPECT_GT(mostHidden(30), 0.01);
}

TEST_F(Effects, SnowNeedsItsItemInOneOfTwoSlots) {
    FakeServer server;
    constexpr int ITEM = SnowParticleRenderer::SNOW_ITEM;
    add(make<SnowParticleRenderer>());
    setOption(LocalSettings::WEATHER, true);
    lookFrom({0, 20, -20});
    // The item counts as the second of two slots. A list of one slot that holds it shows no snow,
    // and neither does one that has it in third place.
    for (const auto& [items, snows] :
         {std::pair(std::vector{0, ITEM}, true), {std::vector{ITEM}, false}, {std::vector{0, 0, ITEM}, false}}) {
        Value slots = Value::array();
        for (const int item : items) {
            slots.push(Value{{"item", item}});
        }
        ProfileManager::instance().applyData({{"equipped", Value{{"slots", slots}}}});
        EXPECT_EQ(!litArea().isEmpty(), snows) << items.size() << " slots";
    }
}

TEST_F(Effects, DustTrailsBehindItsFrameAndDownwind) {
    DustParticleRenderer& dust = add(make<DustParticleRenderer>());
    // Without a base there is no place to trail from, and nothing is drawn.
    EXPECT_EQ(cost().draws, 0);
    dust.setBase(std::make_shared<Base3D>());
    lookFrom({0, 3, -0.01});
    // The view is 2.2 units wide now, so the patch at the source reaches 2 to either side.
    const Rectangle lit = litArea();
    // These limits are in the scale of litArea, which still spreads SPAN over the picture, not in
    // units of the narrower view. The light must reach much further to the left than to the right
    // and have its centre below the middle.
    EXPECT_LT(lit.right(), 3);
    EXPECT_LT(lit.x, -8);
    EXPECT_LT(lit.centre().y, -4);

    dust.setVisible(false);
    EXPECT_EQ(cost().draws, 0);
}

TEST_F(Effects, FireworksEndThemselvesWithoutDisturbingTheirNeighbours) {
    const auto brief = make<Fireworks>(1000, 2);
    brief->setBase(std::make_shared<Base3D>(Base3D{.pos = {10, 0, 0}}));
    add(brief);
    lookFrom({0, 40, -40});
    EXPECT_TRUE(liesWithin(litArea(), {3, -4, 10, 9}));
    loseAndRecover(gpu, clock);
    // The same limits hold after the lost context, so the burst comes back in its place.
    EXPECT_TRUE(liesWithin(litArea(), {3, -4, 10, 9}));

    // A hidden one of the same length joins the brief one, and a third outlasts both. After 1001
    // ms and one more frame, the third is the only child left.
    add(make<Fireworks>(1000)).setVisible(false);
    add(make<Fireworks>());
    clock.advance(1001);
    Utils::update();
    EXPECT_EQ(cost().draws, 2);
    EXPECT_FALSE(brief->valid());
    clock.frame();
    EXPECT_EQ(scene->numChildren(), 1);
}

TEST_F(Effects, EachShowsAgainAfterAResizeAndALostContext) {
    FakeServer server;
    provideAtlas("spritesheets/compress/clouds01.atlas", "cloud", quadrants());
    const Value slot{{"item", SnowParticleRenderer::SNOW_ITEM}};
    // Puts the item in both slots, as the snow in the list below would otherwise stay away.
    ProfileManager::instance().applyData({{"equipped", Value{{"slots", Value::array({slot, slot})}}}});
    const auto dust = make<DustParticleRenderer>();
    dust->setBase(std::make_shared<Base3D>());
    const std::vector<Ref<RenderObject>> effects{make<RainParticleRenderer>(),
                                                 make<SnowParticleRenderer>(),
                                                 make<HabitatRainParticleRenderer>(),
                                                 make<CloudParticleRenderer>(),
                                                 dust,
                                                 make<SpriteRenderer>("compress/flare1.atf"),
                                                 &FlareRenderer::instance()};
    WorldSettings::instance().overridePhase(2);
    setOption(LocalSettings::WEATHER, true);

    const auto expectEachToShow = [&](const char* when) {
        for (std::size_t i = 0; i < effects.size(); ++i) {
            // A flare lasts for one picture, so each round needs a new one in case the flare
            // renderer is the one on show.
            FlareRenderer::instance().addFlare({}, V3D::Z_AXIS);
            const bool keepsClearOfTheMiddle = as<HabitatRainParticleRenderer>(effects[i].get()) != nullptr;
            // The habitat rain leaves the middle dry and has to be viewed from further off.
            lookFrom(keepsClearOfTheMiddle ? V3D{0, 40, -110} : V3D{0, 30, -30});
            add(effects[i]);
            EXPECT_FALSE(litArea().isEmpty()) << "effect " << i << " " << when;
            // Removing each effect keeps it out of the next picture, so a lit area belongs to one
            // effect alone. The dark picture after the loop confirms that none stayed behind.
            effects[i]->removeFromRenderParent();
        }
        EXPECT_TRUE(litArea().isEmpty()) << when;
    };
    expectEachToShow("at first");
    // The new size is not square and differs on both sides, and the context is lost after it, so
    // everything is rebuilt for the changed window.
    gpu.window().resize(SIDE + 20, SIDE + 10);
    clock.frame();
    loseAndRecover(gpu, clock);
    expectEachToShow("afterwards");
}

TEST_F(Effects, ASpriteIsTiledTintedAndAdded) {
    provide("tiles", textureOf(quadrants()));
    SpriteRenderer& sprite = add(make<SpriteRenderer>("tiles", 6, 3));
    sprite.transform().translateXYZ(8, 0, 0);
    sprite.setColor(0x7FFFFFFF);
    sprite.setAlpha(0.5);
    const Picture picture = shoot();
    // The tint's alpha and the sprite's are each about a half, so full red 0xFF arrives as a
    // quarter, 0x40. Three tiles span the 12 units from x 2 to 14, so 7 and 11 fall in the left
    // halves of the second and third tile.
    EXPECT_TRUE(showsAt(picture, 7, 1, 0xFF400000));
    EXPECT_TRUE(showsAt(picture, 11, -1, 0xFF000040));
    // The size of 6 reaches to either side of the centre at x 8, which gives 2 to 14.
    EXPECT_TRUE(liesWithin(litArea(), {2, -6, 12, 12}));
}

TEST_F(Effects, TheVideoScreenStandsUprightOnceItHasAFrame) {
    FakeVideo video;
    add(make<VideoSpriteRenderer>(V3D{0, -4, 0}, 1));
    lookFrom({0, 0, -6});
    EXPECT_EQ(cost().draws, 0);

    video.stream->onFrame(quadrants());
    const Picture picture = shoot();
    // Red at the upper left and white at the lower right show that the frame is neither flipped
    // nor mirrored.
    EXPECT_TRUE(pixelIs(picture, 44, 44, RED));
    EXPECT_TRUE(pixelIs(picture, 84, 84, WHITE));
    EXPECT_TRUE(pixelIs(picture, 64, 5, BLACK));
}

// Shows the map at distance 45, where it has faded in fully. The ground is plain blue, so any
// other colour belongs to a mark, ring or band.
class ZoomedOutMap : public Effects {
protected:
    void SetUp() override {
        Effects::SetUp();
        provide("compress/techtree_zoom_background.atf", plainTexture(BLUE));
        // A fully transparent grid leaves the blue ground as it is.
        provide("compress/techtree_grid.atf", plainTexture(0));
        provide("compress/vesk_path_digital_and_line.atf", plainTexture(WHITE));
        provide("compress/dotted_circle.atf", plainTexture(WHITE));
        provideAtlas("spritesheets/ui/library.atlas", "icon", quadrants());
        add<ZoomRenderer>();
        zoomTo(45);
    }
};

TEST_F(ZoomedOutMap, FadesInBetweenTheDistances35And45) {
    zoomTo(34.9);
    EXPECT_EQ(cost().draws, 0);
    // The blue rises in a straight line over 10 units: 40 is halfway and gives 128 of 255. Beyond
    // 45 it stays at full strength, as 85 shows.
    for (const auto& [distance, blue] : {std::pair(35, 0), {40, 128}, {85, 255}}) {
        zoomTo(distance);
        EXPECT_NEAR(shoot().argbAt(10, 10) & 0xFF, blue, 1) << distance;
    }
}

TEST_F(ZoomedOutMap, MarksStandUprightAtTheirOffsetAndRingsLieOnTheGround) {
    BillboardRenderer& marks = ZoomLocationRenderer::instance();
    const int slot = marks.free();
    // Without perspective, half a unit of clip space is 8 of the world.
    marks.setBillboard(slot, {8, 0, 0}, {"icon", {0, 0.5}, 0.5});
    // The same slot is set again with a picture the atlas lacks. The mark from the line above is
    // still expected below.
    marks.setBillboard(slot, {}, {"unknown"});
    ZoomGroundRenderer::instance().setBillboard(0, {-8, 0, 8}, {"ignored", {}, 7, 7, GREEN});
    // The first picture puts everything on the GPU, so that the lost context has something to take
    // away.
    shoot();
    loseAndRecover(gpu, clock);
    const Picture picture = shoot();
    // The offset moves the mark from (8, 0) to (8, -8). Red is its upper left quarter and white
    // its lower right one.
    EXPECT_TRUE(showsAt(picture, 6, -6, RED));
    EXPECT_TRUE(showsAt(picture, 10, -10, WHITE));
    // With size 7 the ring reaches 3.5 from its centre at (-8, 8), that is to -11.5, so -11 is
    // inside and -12 is ground again.
    EXPECT_TRUE(showsAt(picture, -11, 11, GREEN));
    EXPECT_TRUE(showsAt(picture, -12, 12, BLUE));

    marks.removeBillboard(slot);
    EXPECT_TRUE(showsAt(shoot(), 6, -6, BLUE));
}

TEST_F(ZoomedOutMap, SlotsAreReusedLastFirstAndThoseBeyondThePoolStayInvisible) {
    BillboardRenderer& marks = ZoomLocationRenderer::instance();
    // The calls in a braced list run from left to right, so the order of the numbers is certain.
    // Numbering starts at 10, and the slots below that are not handed out.
    EXPECT_EQ((std::vector{marks.free(), marks.free(), marks.free()}), (std::vector{10, 11, 12}));
    marks.removeBillboard(12);
    marks.removeBillboard(11);
    EXPECT_EQ((std::vector{marks.free(), marks.free(), marks.free()}), (std::vector{11, 12, 13}));

    // Takes slots until a number beyond the pool comes back. That number is still valid to set and
    // to remove, but draws nothing.
    while (marks.free() < BillboardRenderer::MAX_MARKS) {
    }
    marks.setBillboard(BillboardRenderer::MAX_MARKS, {}, {"icon"});
    EXPECT_TRUE(showsAt(shoot(), -2, 2, BLUE));
    marks.removeBillboard(BillboardRenderer::MAX_MARKS);

    ZoomRenderer::instance().dispose();
    // Disposing the map also resets its marks, so counting starts at 10 again.
    EXPECT_EQ(ZoomLocationRenderer::instance().free(), 10);
}

TEST_F(ZoomedOutMap, ABandShowsWhoseTrackItIs) {
    addColony(1, -10, 0);
    addFactory(2, LocationType{1}, 10, 0);
    Track& track = addTrack(1, 2);
    ConnectionRenderer& bands = ConnectionRenderer::instance();
    for (const auto& [type, color] : {std::pair(Track::TYPE_NOT_OWNED, 0xFF989898), {Track::TYPE_OWNED, 0xFFFFFF00}}) {
        track.setType(type);
        bands.updateTrack(track);
        // The band runs along z 0 and its edge lies between 1.8 and 2.2, so the two points check
        // its colour and its width.
        EXPECT_TRUE(showsAt(shoot(), 9, 1.8, color));
        EXPECT_TRUE(showsAt(shoot(), 9, 2.2, BLUE));
    }
    bands.removeTrack(track);
    EXPECT_TRUE(showsAt(shoot(), 9, 1.8, BLUE));
}

TEST_F(ZoomedOutMap, ATrackThatFindsTheBandsTakenGetsTheNextFreeOne) {
    ConnectionRenderer& bands = ConnectionRenderer::instance();
    addColony(1, 0, 0);
    // Joins colony 1 to a new factory at the given x and asks for a band at once. Each id must be
    // new.
    const auto connect = [&bands](int id, double x) -> Track& {
        addFactory(id, LocationType{1}, x, 0);
        Track& track = addTrack(1, id);
        bands.updateTrack(track);
        return track;
    };
    Track& first = connect(2, 3);
    // Together with the first track this takes all the bands. The ids go up to MAX_BANDS + 1 and
    // must stay below the 500 used next.
    for (int i = 1; i < ConnectionRenderer::MAX_BANDS; ++i) {
        connect(2 + i, 3);
    }
    connect(500, -10);
    EXPECT_TRUE(showsAt(shoot(), -9, 1.8, BLUE));
    bands.removeTrack(first);
    // No one updates the waiting track again, so removing the first must itself pass the band on.
    // The other tracks lead to x 3, so grey at -9 can only be the waiting one.
    EXPECT_TRUE(showsAt(shoot(), -9, 1.8, 0xFF989898));
}

} // namespace
} // namespace quellan::test
