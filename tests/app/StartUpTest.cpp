// From the splash to the map and back, with what can go wrong on the way.
#include <gtest/gtest.h>

#include <string>
#include <utility>

#include "app/modes/GameModeExit.h"
#include "game/data/TransporterReplacement.h"
#include "game/data/TransporterView.h"
#include "game/manager/FriendManager.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/World.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/renderer/ViewRenderer.h"
#include "game/world/renderer/WorldRenderer.h"
#include "harness/MathMatchers.h"
#include "harness/app/Game.h"
#include "screens/GameModes.h"
#include "screens/Root.h"
#include "system/UI/XUIManager.h"
#include "system/app/Stage.h"
#include "system/app/SystemMessage.h"
#include "system/app/display/StageContainer.h"
#include "system/gamemode/GameModeManager.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/gfx/texture/SpriteSheet.h"
#include "system/gfx/texture/SubTexture2D.h"
#include "system/load/LoadingManager.h"
#include "system/locale/Loca.h"

namespace quellan::test {
namespace {

TEST(StartUp, TheSplashCoversTheStageUntilTheInterfaceStands) {
    Game game;
    // A reference to the stage's own list, so the wait at the end can see it run empty.
    const auto& pictures = Stage::instance().layer().children();
    ASSERT_EQ(pictures.size(), 2u);
    // One wide and one tall window, so that once the width and once the height can decide the size
    // of the splash.
    for (const auto& [width, height] : {std::pair(900, 100), {100, 900}}) {
        game.client.window().resize(width, height);
        Stage::instance().beginFrame();
        const Rectangle splash = pictures[0]->frame();
        const Rectangle logo = pictures[1]->frame();
        // One side fits the window exactly and the other reaches beyond it, so no edge stays
        // uncovered.
        EXPECT_TRUE(splash.width == width ? splash.height > height : splash.width > width && splash.height == height);
        // Twice the position plus the size equals the window's size just when the middles agree.
        // For a splash 1600 wide in a window of 100, x is -750 and -1500 + 1600 = 100.
        EXPECT_EQ(std::pair(2 * splash.x + splash.width, 2 * splash.y + splash.height),
                  std::pair(1.0 * width, 1.0 * height));
        EXPECT_DOUBLE_EQ(logo.x, 0.8 * width);
        // The logo's left edge is at 720 in the wide window and at 80 in the tall one, and its
        // bottom is flush with the window's.
        EXPECT_DOUBLE_EQ(logo.y + logo.height, height);
    }
    game.waitFor([&] { return pictures.empty(); });
    EXPECT_TRUE(Root::instance().screenLoaded());
}

using DamagedFile = testing::TestWithParam<const char*>;

// These files are needed before the interface can show a dialog of its own, so the message has to
// come from the system's layer.
TEST_P(DamagedFile, IsReportedInPlaceOfABlankWindow) {
    Game game;
    const AllowWarnings warnings;
    // Has to be in place before the game loads the file. The text is an unclosed tag, which no XML
    // parser accepts.
    LoadingManager::instance().fetcher().addMemoryFile(GetParam(), "<damaged");
    game.waitFor(SystemMessage::isShown);
    // The message has to stay as it is when the game runs on.
    game.frames(3);
    EXPECT_EQ(SystemMessage::shownText(), Loca::translate("SID_LOAD_FAILED_FILES"));
}

INSTANTIATE_TEST_SUITE_P(StartUp, DamagedFile,
                         testing::Values("xml/mons_font.xml", "spritesheets/ui/library.atlas",
                                         "spritesheets/ui/library.atf", "spritesheets/ui/models.atlas",
                                         "ui/Loading.xml", "ui/Login.xml"));

TEST(StartUp, ADamagedScreenIsReportedAndTheGameGoesOn) {
    Game game;
    // Created before anything can fail, so that it is there to receive the warning that names the
    // screen.
    const ExpectWarning warning("IngameShop");
    LoadingManager::instance().fetcher().addMemoryFile("ui/IngameShop.xml", "<damaged");
    game.playToMap();
    game.tap("uiBtShop");
    game.waitFor([] { return Game::showsText(Loca::translate("SID_LOAD_FAILED_FILES")); });
    // By now the interface stands, so the failure is told in the game and the system's message
    // stays away.
    EXPECT_FALSE(SystemMessage::isShown());
}

TEST(StartUp, ADamagedAtlasOfTheWorldIsReportedOnArrival) {
    Game game;
    const ExpectWarning warning("factory.atlas");
    LoadingManager::instance().fetcher().addMemoryFile("spritesheets/compress/factory.atlas", "<damaged");
    game.playToMap();
    // No waiting here: the message has to be up by the time the map is reached.
    EXPECT_TRUE(Game::showsText(Loca::translate("SID_LOAD_FAILED_FILES")));
}

TEST(StartUp, AGuestArrivesOverTheirColony) {
    Game game;
    game.createGuest(2);
    game.playToMap();

    EXPECT_EQ(gameModes().view(), GameView::MAP);
    // The guest's colony is number 2, so a view over it cannot come from a default that points at
    // the first one.
    EXPECT_TRUE(isNear(World::instance().cameraController().smoothTargetBase().pos, Colony::find(2)->pos()));
    const ViewRenderer& view = ViewRenderer::instance();
    ASSERT_EQ(view.numChildren(), 3);
    EXPECT_EQ(view.getChildAt(0), &WorldRenderer::instance());
    EXPECT_EQ(view.getChildAt(2), XUIManager::instance().renderObject());
    // An exact count of the layers: adding or removing one in the world renderer needs a change
    // here.
    EXPECT_EQ(WorldRenderer::instance().numChildren(), 26);
    EXPECT_FALSE(game.client.window().keepAwake());

    LoadingManager& assets = LoadingManager::instance();
    const Ref<SpriteSheet> normals = assets.getSpriteSheet("spritesheets/normal/habitat.atlas");
    ASSERT_TRUE(normals);
    // Compared by address: the mesh has to use the very texture of the shared sheet, not a copy.
    EXPECT_EQ(assets.getMeshData("mesh/habitat/h17.3do")->texNormal(), normals->getTexture("h17"));
}

TEST(StartUp, TheFirstLocationRequestIsForWhatThePlayerSees) {
    Game game;
    game.createGuest();
    // The order of the two conditions matters, as the world may not exist during the first frames.
    game.waitFor([] { return World::existing() && World::instance().ready(); });
    game.waitFor([&] { return game.server.count("location/short") > 0; });
    // Time in which a needless second request would show up.
    game.run(2000);
    EXPECT_EQ(game.server.count("location/short"), 1);
    EXPECT_GT(Colony::find(1)->level(), 0);
}

// The requests are let through one at a time. Each has to be sent at least twice while it fails,
// and the game must not show any view until then.
TEST(StartUp, EveryRequestThatTheMapNeedsIsRepeatedUntilItIsAnswered) {
    Game game;
    game.createGuest();
    const std::string paths[] = {"config/data", "player/tutorial", "player", "config/state"};
    for (const std::string& path : paths) {
        game.server.fail(path, Errors::SERVICE_NOT_FOUND);
    }
    for (const std::string& path : paths) {
        game.waitFor([&] { return game.server.count(path) >= 2; }, path);
        EXPECT_EQ(gameModes().view(), GameView::NONE) << path;
        // Ends the failure for this path, so the load can get on to the next one in the list.
        game.server.forget(path);
    }
    game.playToMap();
}

TEST(StartUp, WhatTheGameBeginsWithIsAskedForUntilItIsAnswered) {
    Game game;
    game.createGuest();
    game.server.setResource(PlayerResourceType::MONEY, 1e9);
    const Value emblem = {{"layers", Value::array({0, 1, 2})}, {"colors", Value::array({1, 2, 3})}};
    // Founded on the server before the game reaches the map, so the player already has a guild
    // when the guild is asked for.
    game.server.callAs(game.server.playerId(), "guild/create",
                       {{"name", "Haulers"}, {"desc", "-"}, {"emblem", emblem}});
    const std::string paths[] = {
        "player/techs", "message/player", "transporter/player/details", "transporter/player/info",
        "guild/find",   "location/short"};
    for (const std::string& path : paths) {
        // Two lost answers and one that arrives make the three requests expected below.
        game.server.loseAnswers(path, 2);
    }
    game.playToMap();
    game.run(7000);
    for (const std::string& path : paths) {
        // Exactly three also proves that the asking stops once an answer has come. The seconds
        // before leave time for the repeats as well as for one too many.
        EXPECT_EQ(game.server.count(path), 3) << path;
    }
}

TEST(StartUp, AMissingMapEndsInAMessage) {
    Game game;
    const ExpectWarning warning("nowhere");
    game.createGuest();
    // Replaces the server's answer with one that names a map for which there is no file. The
    // warning expected above contains that name.
    game.server.answer("config/state",
                       {{"era", 0}, {"map", "nowhere"}, {"nextLocationTick", 99}, {"nextScoreTick", 99}});
    game.waitFor([] { return Game::showsText(Loca::translate("SID_LOAD_FAILED_MAP")); });
    game.settle();
    game.savePng("map-missing");
    game.tap("uiBtOk");
    game.waitFor([] { return Stage::instance().exitRequested(); });
}

TEST(StartUp, ASessionThatEndsDuringTheLoadEndsInAMessage) {
    for (const std::string path : {"config/data", "player"}) {
        // A new game for each path, since each round ends with a request to exit.
        Game game;
        game.createGuest();
        // Unlike a service that is not found, which the game keeps asking for, this error ends the
        // load with a message.
        game.server.fail(path, Errors::UNAUTHORIZED);
        game.waitFor([] { return Game::showsText(Loca::translate("SID_LOAD_FAILED_SESSION")); });
        game.settle();
        game.savePng("session-ended");
        game.tap("uiBtOk");
        game.waitFor([] { return Stage::instance().exitRequested(); });
    }
}

TEST(StartUp, AfterTheExitModeAnotherPlayerGetsAFreshWorld) {
    Game game;
    game.playToMap();
    // A copy of the name, because the colony is gone after the exit.
    const std::string firstName = Colony::find(1)->name();
    const int entities = EntityManager::instance().entities().size();
    FriendManager::instance().applyData(
        Value::array({{{"playerId", 4}, {"onServer", true}, {"status", FriendStatus::CONFIRMED}}}));
    // Keeps an answer on its way across the exit. It is released only when the world has been
    // cleared, to show that a late answer brings nothing back.
    game.server.holdAnswers("player");
    // Together with the friend above, this leaves something behind in more than one manager, so
    // the exit has to clear each of them.
    TransporterReplacement::instance().start(*TransporterManager::instance().view()->transporters().front(), 1, 1);
    game.frames(20);

    GameModeManager::instance().setGameMode(make<GameModeExit>());
    EXPECT_FALSE(Colony::find(1));
    EXPECT_FALSE(FriendManager::instance().isFriend(4));
    EXPECT_FALSE(TransporterReplacement::instance().running());
    game.server.releaseAnswers("player");
    // Without a view the interface hangs directly below the render manager, so it can still be
    // drawn.
    EXPECT_EQ(XUIManager::instance().renderObject()->rendererParent(), &RenderManager::instance());
    EXPECT_EQ(ViewRenderer::instance().numChildren(), 0);

    game.createGuest();
    game.playToMap();
    EXPECT_EQ(Colony::find(1)->name(), firstName);
    // The same number as on the first visit: nothing of the old world has been kept and counted
    // twice.
    EXPECT_EQ(EntityManager::instance().entities().size(), entities);
    EXPECT_TRUE(Colony::find(1)->shown());
    EXPECT_EQ(ViewRenderer::instance().numChildren(), 3);
}

} // namespace
} // namespace quellan::test
