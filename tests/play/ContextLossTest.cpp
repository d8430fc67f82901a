// The GPU takes all its textures, buffers and programs away, in each mode.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <string>
#include <tuple>

#include "game/profile/ProfileManager.h"
#include "game/world/World.h"
#include "harness/TestGpu.h"
#include "harness/app/Game.h"
#include "screens/GameModes.h"
#include "screens/Root.h"
#include "screens/player/EditAvatar.h"

namespace quellan::test {
namespace {

// The callers open the game at this size and greatestChange() walks exactly these bounds, so a
// picture handed to it must be at least this large.
constexpr int WIDTH = 480;
constexpr int HEIGHT = 270;
// Divides both sides without a rest, 480 / 30 = 16 by 270 / 30 = 9, so each tile has the full 900
// pixels that the mean is divided by.
constexpr int TILE = 30;

/// How far the colours of the tile that changed most are apart. What turns or flickers hardly moves a tile's mean.
double greatestChange(const platform::Picture& before, const platform::Picture& after) {
    std::map<std::tuple<int, int, int>, double> changes;
    for (int y = 0; y < HEIGHT; ++y) {
        for (int x = 0; x < WIDTH; ++x) {
            for (const int shift : {0, 8, 16}) {
                const auto channel = [&](const platform::Picture& picture) {
                    return picture.argbAt(x, y) >> shift & 0xFF;
                };
                // The differences keep their sign, so a shape that moves within its tile cancels
                // out: what one pixel loses, another gains. The 1.0 makes the subtraction one of
                // doubles, which can go below zero. A single pixel that goes from 0 to 255 adds
                // only 255 / 900, about 0.28.
                changes[{x / TILE, y / TILE, shift}] += (1.0 * channel(after) - channel(before)) / (TILE * TILE);
            }
        }
    }
    double greatest = 0;
    for (const auto& [tile, change] : changes) {
        greatest = std::max(greatest, std::abs(change));
    }
    return greatest;
}

void expectThePictureToComeBack(Game& game, const std::string& name) {
    game.settle();
    for (int i = 0; i < 10; ++i) {
        game.frame(300);
    }
    const platform::Picture before = game.picture();
    game.savePng("loss-" + name + "-before");

    // The picture to compare with has to be taken before this. The frames that follow give the
    // client time to notice the loss and to upload everything again.
    TestGpu::context().lose();
    for (int i = 0; i < 4; ++i) {
        game.frame(200);
    }
    game.settle();
    // Out of 255 for one colour channel. If a tenth of a tile turned from black to white, its mean
    // would move by 25.5 and the test would fail.
    EXPECT_LT(greatestChange(before, game.picture()), 15) << name;
    EXPECT_EQ(TestGpu::context().takeError(), "") << name;
    game.savePng("loss-" + name + "-after");
}

TEST(ContextLoss, TheLoginScreenComesBack) {
    Game game({.width = WIDTH, .height = HEIGHT, .pixels = true});
    game.waitForElement("uiBtPlay");
    expectThePictureToComeBack(game, "login");
}

TEST(ContextLoss, TheFirstPictureComesAfterALossDuringTheStart) {
    Game game({.pixels = false});
    // The condition itself takes the context away, so each time it is asked there is another loss,
    // up to the moment when the first screen has loaded.
    game.waitFor([] {
        TestGpu::context().lose();
        return Root::existing() && Root::instance().screenLoaded();
    });
    game.tap(game.waitForElement("uiBtPlay"));
    game.waitFor([] { return Game::showsText("Recommended"); });
}

TEST(ContextLoss, EachModeComesBack) {
    Game game({.width = WIDTH, .height = HEIGHT, .pixels = true});
    game.playToMap();
    expectThePictureToComeBack(game, "map");
    game.lookAt(World::instance().cameraController().targetBase().pos, 90);
    expectThePictureToComeBack(game, "zoomed-out");
    gameModes().showHabitat(ProfileManager::instance().id());
    expectThePictureToComeBack(game, "habitat");
    gameModes().showResearch();
    expectThePictureToComeBack(game, "research");
    Root::addScreen(make<EditAvatar>());
    expectThePictureToComeBack(game, "avatar");
}

TEST(ContextLoss, TheGameLoadsThoughItIsLostAgainAndAgain) {
    constexpr int FRAMES_BETWEEN_LOSSES = 7;
    Game game({.pixels = false});
    game.createGuest();
    int frames = 0;
    game.waitFor(
        [&] {
            // Counts before it compares, so the losses fall on calls 7, 14, 21 and so on, and
            // loading goes on for a few frames between them.
            if (++frames % FRAMES_BETWEEN_LOSSES == 0) {
                TestGpu::context().lose();
            }
            return World::existing() && World::instance().ready();
        },
        "the map", 60'000);
    game.settle();
    game.run(1000);
    game.tap("uiBtShop");
    game.waitForElement("uiBtMtxBuy");
}

} // namespace
} // namespace quellan::test
