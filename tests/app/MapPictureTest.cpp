// The map on the real GPU, from the baked assets.
#include <fmt/core.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "game/effects/particles/SnowParticleRenderer.h"
#include "game/profile/ProfileManager.h"
#include "game/world/World.h"
#include "game/world/WorldSettings.h"
#include "game/world/entities/Colony.h"
#include "game/world/renderer/ViewRenderer.h"
#include "game/world/renderer/WorldRenderer.h"
#include "harness/LayoutCheck.h"
#include "harness/TestGpu.h"
#include "harness/Warnings.h"
#include "harness/app/Game.h"
#include "screens/Root.h"
#include "screens/tutorial/TutorialWelcomeScreen.h"
#include "support/GameRules.h"
#include "system/UI/XUIManager.h"
#include "system/browsergame/LocalSettings.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/texture/RenderTexture.h"

namespace quellan::test {
namespace {

/// The mean of a channel over the middle of the picture, where the overlay has nothing.
double meanChannel(const platform::Picture& picture, int shift) {
    double sum = 0;
    int count = 0;
    // Every third pixel each way is enough for a mean. The picture must be at least two pixels
    // wide and high, or there is nothing to divide by.
    for (int y = picture.height / 3; y < picture.height * 2 / 3; y += 3) {
        for (int x = picture.width / 3; x < picture.width * 2 / 3; x += 3, ++count) {
            // The shift binds tighter than the mask: 16 gives red, 8 green and 0 blue.
            sum += picture.argbAt(x, y) >> shift & 0xFF;
        }
    }
    return sum / count;
}

// Above zero the land is more red than green, below zero more green than red.
double redness(const platform::Picture& picture) {
    return meanChannel(picture, 16) - meanChannel(picture, 8);
}

GameOptions onRealGpu(platform::GpuProfile profile = platform::GpuProfile::STANDARD) {
    // Pictures meant to be looked at are drawn at 1280 by 720; otherwise 320 by 180 will do and
    // takes a sixteenth of the pixels.
    const int shrink = Game::wantsPictures() ? 1 : 4;
    return {.width = 1280 / shrink, .height = 720 / shrink, .pixels = true, .profile = profile};
}

TEST(MapPicture, ThePlanetTurnsFromRedToGreen) {
    Game game(onRealGpu());
    game.playToMap();
    // Detail and weather are switched on here, so their passes run too; the next test leaves the
    // settings alone.
    ProfileManager::instance().setLocalSetting(LocalSettings::GROUNDDETAIL, true);
    ProfileManager::instance().setLocalSetting(LocalSettings::WEATHER, true);
    std::vector<double> rednessByEra;
    for (int era = 0; era < ERA_COUNT; ++era) {
        WorldSettings::instance().overridePhase(era);
        game.lookAt(Colony::find(1)->pos());
        rednessByEra.push_back(redness(game.picture()));
        game.savePng(fmt::format("map-era{}", era));
    }
    // On a scale of 255, red has to lead clearly at first, while in the last era it is enough that
    // green is ahead.
    EXPECT_GT(rednessByEra.front(), 15);
    EXPECT_LT(rednessByEra.back(), 0);

    for (const int distance : {34, 40, 85}) {
        game.lookAt(Colony::find(1)->pos(), distance);
        game.savePng(fmt::format("map-from{}", distance));
    }
    // Asked at the end, after each era and distance has been drawn.
    EXPECT_EQ(TestGpu::context().takeError(), "");
}

TEST(MapPicture, WithAFirstStartsSettingsEachEraLooksUnlikeTheLast) {
    Game game(onRealGpu());
    game.playToMap();
    platform::Picture last;
    for (int era = 0; era < ERA_COUNT; ++era) {
        WorldSettings::instance().overridePhase(era);
        game.lookAt(Colony::find(1)->pos());
        const platform::Picture picture = game.picture();
        // The first era has no picture before it to differ from.
        if (era > 0) {
            EXPECT_GT(difference(picture, last), 0.07) << "era " << era;
        }
        last = picture;
        game.savePng(fmt::format("map-plain-era{}", era));
    }
}

TEST(MapPicture, AColonysGlassIsDrawnOnceWhileItsShadowIsBaked) {
    Game game({.width = 640, .height = 360, .pixels = true});
    game.playToMap();
    const platform::Picture before = game.picture();
    // Makes the colony bake its shadow again during the next picture. Glass drawn a second time on
    // the way would come out denser, so not even a small difference is allowed.
    Colony::restoreShadow();
    Colony::find(1)->update();
    EXPECT_EQ(difference(game.picture(), before), 0);
}

TEST(MapPicture, TheLotteryHasAPluginThatMakesItSnow) {
    Game game({.width = 640, .height = 360, .pixels = true});
    game.playToMap();
    ProfileManager::instance().setLocalSetting(LocalSettings::WEATHER, true);
    WorldSettings::instance().overridePhase(4);
    const int player = game.server.playerId();
    const Value prizes = game.server.callAs(player, "lottery/prizes")["list"];
    // Giving the item below would prove little if players could not win it, so the server's own
    // list of prizes is checked first.
    ASSERT_TRUE(std::ranges::any_of(
        prizes.items(), [](const Value& prize) { return prize["item"].toInt() == SnowParticleRenderer::SNOW_ITEM; }));
    game.server.giveItem(SnowParticleRenderer::SNOW_ITEM);
    game.run(5000);

    const platform::Picture clear = game.picture();
    const int slot = 1; // after the welcome gift
    // Goes the way of a real player: the server moves the item into its slot, and its answer is
    // applied to the profile.
    ProfileManager::instance().applyData(
        game.server.callAs(player, "player/item/equip", {{"fromSlot", slot}, {"targetSlot", 0}}));
    EXPECT_GT(difference(game.picture(), clear), 0.002);
    game.savePng("map-snow");
}

TEST(MapPicture, TheLandShowsThroughTheRingBehindTheSlideshowsGuide) {
    Game game(onRealGpu());
    game.playToMap();
    Root::addScreen(make<TutorialWelcomeScreen>());
    const Point centre = drawnBox(game.waitForElement("uiDistortion")).centre();
    game.savePng("map-ring");
    // The same screen is taken over two different views of the map, so a pixel that changes
    // between them shows the land.
    const platform::Picture land = game.picture();
    game.lookAt(Colony::find(1)->pos(), 85);
    const platform::Picture chart = game.picture();

    constexpr double BESIDE_THE_GUIDE = 170;
    // Converts canvas points to pixels of the picture, which may be drawn at a smaller size.
    const double scale = land.height / XUIManager::instance().bounds().height;
    const auto same = [&](double offset) {
        const int x = toInt((centre.x + offset) * scale);
        const int y = toInt(centre.y * scale);
        return static_cast<bool>(pixelIs(chart, x, y, land.argbAt(x, y), 2));
    };
    // 170 to the left of the centre the land shows through, so the pixel changes. At 510 to the
    // right the screen covers the map, and the pixel stays.
    EXPECT_FALSE(same(-BESIDE_THE_GUIDE));
    EXPECT_TRUE(same(3 * BESIDE_THE_GUIDE));
}

TEST(MapPicture, TheConstrainedProfileShowsItTooAndALostContextComesBack) {
    for (const auto profile : {platform::GpuProfile::STANDARD, platform::GpuProfile::CONSTRAINED}) {
        Game game(onRealGpu(profile));
        game.playToMap();
        const platform::Picture before = game.picture();
        EXPECT_GT(redness(before), 15);
        game.savePng(fmt::format("map-{}", platform::profileName(profile)));

        // What was on the GPU is gone after this, and the client has a second and the settling to
        // bring it back.
        TestGpu::context().lose();
        game.run(1000);
        game.settle();
        // Compares the mean red with a tolerance of 1 in 255 instead of each pixel, since the map
        // has moved on in the meantime.
        EXPECT_NEAR(meanChannel(game.picture(), 16), meanChannel(before, 16), 1);
        game.savePng(fmt::format("map-{}-restored", platform::profileName(profile)));
    }
}

TEST(MapPicture, InStereoEachEyeGetsTheView) {
    Game game(onRealGpu());
    game.playToMap();
    // A target for the view turns stereo on. It is only one pixel large, and the eyes must get a
    // proper view all the same.
    ViewRenderer::instance().setRenderTarget(make<RenderTexture>(1, 1, false));
    const platform::Picture both = game.picture();
    game.savePng("map-stereo");
    // One and three quarters of the width are the middles of the two halves. A tolerance of 16
    // makes nearly black count as black.
    for (const int quarter : {1, 3}) {
        EXPECT_FALSE(pixelIs(both, both.width * quarter / 4, both.height / 2, 0xFF000000, 16));
    }
    // The corner lies outside the eye's view and stays black.
    EXPECT_TRUE(pixelIs(both, 0, 0, 0xFF000000));
}

// Fails at the worst moment: it has changed the render target and pushed an alpha of 0, and throws
// before it can undo either.
class BrokenLayer : public RenderObject {
public:
    void draw() override {
        RenderManager::instance().setRenderTexture(nullptr, true);
        RenderManager::instance().pushAlpha(0);
        throw std::runtime_error("a broken layer");
    }
};

TEST(MapPicture, AnErrorInOneLayerCostsNothingElse) {
    Game game(onRealGpu());
    game.playToMap();
    const platform::Picture whole = game.picture();
    // Near the start of the order, so the layers after it would be drawn invisibly if the alpha
    // stayed on the stack.
    WorldRenderer::instance().addRenderChildAt(make<BrokenLayer>(), 1);
    // Has to exist before the picture is drawn, as the error is reported as a warning during that
    // drawing.
    const ExpectWarning warning("a broken layer");
    EXPECT_EQ(difference(game.picture(), whole), 0);
}

} // namespace
} // namespace quellan::test
