// What takes the place of something visible is loaded before: each frame on the way shows all of the old picture or all
// of the new one, also when the files are late.
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "app/modes/Splash.h"
#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/World.h"
#include "game/world/WorldSettings.h"
#include "game/world/entities/Colony.h"
#include "game/world/renderer/RendererContainer.h"
#include "harness/TestGpu.h"
#include "harness/app/Game.h"
#include "harness/app/Home.h"
#include "screens/GameModes.h"
#include "screens/loading/Loading.h"
#include "system/UI/XUIManager.h"
#include "system/browsergame/LocalSettings.h"
#include "system/load/LoadWait.h"
#include "system/load/LoadingManager.h"

namespace quellan::test {
namespace {

using Files = std::vector<std::string>;

// While filming is on, the overridden frame() keeps a picture of each frame, and expectOneSwitch()
// compares these with the settled pictures from before and after the change. A frame that
// resembles neither is a mixture the player should not have seen.
class LoadAhead : public testing::Test, public Game {
protected:
    LoadAhead() : Game({.width = 320, .height = 180, .pixels = true}) {
        ProfileManager::instance().setLocalSetting(LocalSettings::ENABLE_TACTIC_MODE, true); // No marker fades.
    }

    /// A frame as the player sees it: drawn before its delays have run.
    platform::Picture shownFrame(std::uint32_t milliseconds = FakeClock::FRAME_MS) {
        client.frame(milliseconds);
        return TestGpu::screen();
    }

    // Being virtual, this also catches the frames that Game's helpers run, so a change that taps
    // or waits is filmed without knowing of it.
    void frame(std::uint32_t milliseconds = FakeClock::FRAME_MS) override {
        if (mFilming) {
            mFilm.push_back(shownFrame(milliseconds));
        } else {
            Game::frame(milliseconds);
        }
    }

    /// Toasts and markers come with what happens in the world.
    static void hideInterface() { XUIManager::instance().renderObject()->removeFromRenderParent(); }

    /// As if another loader were still at work on them.
    static void holdBack(const Files& files) {
        for (const std::string& file : files) {
            // A file that is already in memory could not be late, and the test would then prove
            // nothing.
            ASSERT_EQ(LoadingManager::instance().getDataState(file), DataState::Unavailable) << file;
            LoadingManager::instance().setDataState(file, DataState::Loading);
        }
    }
    static void letCome(const Files& files) {
        for (const std::string& file : files) {
            // Ends the loading state that holdBack() set, so the files no longer count as being on
            // their way from elsewhere.
            LoadingManager::instance().giveUp(file);
        }
    }

    // Films five frames with the files held back, which should still show the old picture, and
    // twelve after their release, within which the new one may come. With no late files it films
    // the same seventeen frames, and only the ordinary loading lies between the pictures.
    void expectOneSwitch(const std::string& name, const Files& lateFiles, const std::function<void()>& change) {
        SCOPED_TRACE(name);
        const platform::Picture before = picture();
        holdBack(lateFiles);
        mFilm.clear();
        mFilming = true;
        change();
        frames(5);
        letCome(lateFiles);
        frames(12);
        mFilming = false;
        // Filming stops first, so the frames needed to settle only serve the reference picture and
        // are not judged themselves.
        settle();
        const platform::Picture after = picture();

        const double step = difference(before, after);
        // If the two pictures were almost alike, each frame would pass as one of them and the test
        // would say nothing.
        EXPECT_GT(step, 0.002);
        // A step of 0.02 allows 0.005, a step of 0.5 is capped at 0.01. Being at most a quarter of
        // the step, the tolerance can never let a frame halfway between the pictures pass.
        const double tolerance = std::min(step / 4, 0.01); // The guide and the counters move all the time.
        for (std::size_t i = 0; i < mFilm.size(); ++i) {
            // The nearer of the two pictures counts, so the moment of the switch is left open.
            // This does not notice a film that goes back to the old picture.
            const double off = std::min(difference(mFilm[i], before), difference(mFilm[i], after));
            EXPECT_LT(off, tolerance) << "frame " << i;
            // Only a failing frame is written out, under the change's name and its index in the
            // film.
            if (off >= tolerance) {
                savePicture(mFilm[i], name + "-" + std::to_string(i));
            }
        }
    }

private:
    bool mFilming = false;
    std::vector<platform::Picture> mFilm;
};

TEST_F(LoadAhead, TheGroundChangesItsEraInOneStep) {
    playToMap();
    hideInterface();
    ProfileManager::instance().setLocalSetting(LocalSettings::GROUNDDETAIL, true);
    expectOneSwitch("era", {"compress/map/vesk02.atf", "compress/map/sand03.atf"}, [] {
        StateManager::instance().applyData({{"era", 4}});
    });
}

/// Its textures are not in memory before the player wants it.
TEST_F(LoadAhead, TheGroundsDetailComesInOneStep) {
    playToMap();
    hideInterface();
    expectOneSwitch("detail", {"spritesheets/compress/groundsprites01.atf", "spritesheets/normal/groundnormals01.atf"},
                    [] {
                        ProfileManager::instance().setLocalSetting(LocalSettings::GROUNDDETAIL, true);
                        WorldSettings::instance().follow();
                    });
}

TEST_F(LoadAhead, ABuildingStandsUntilTheNextOneIsThere) {
    playToMap();
    hideInterface();
    RendererContainer::instance().removeFromRenderParent(); // The fireworks are another matter.
    Colony& home = *Colony::find(HOME);
    lookAt(home.pos(), 15);
    // The mesh of level 20 is late, so the colony has to keep its present look for the first
    // frames.
    expectOneSwitch("colony", {"mesh/colony020.3do"}, [&] { home.applyData({{"level", 20}}); });

    Factory& site = homeFactory([](const Factory& factory) { return factory.phaseOk(); });
    lookAt(site.pos(), 15);
    // Level 0 is settled before filming starts, which makes it the old picture; the step to level
    // 1 is what gets filmed.
    site.applyData({{"level", 0}});
    settle();
    expectOneSwitch("factory", {}, [&] { site.applyData({{"level", 1}}); });
}

TEST_F(LoadAhead, AModeShowsWithAllOfItsSceneAndInterface) {
    playToMap();
    expectOneSwitch("research", {"compress/techtree_center_colorcode.atf"}, [&] { gameModes().showResearch(); });
    // Back to a settled map, so that the habitat is also entered from there.
    gameModes().showMap();
    settle();
    // Here the server's answer is late as well as the mesh, and the mode has to wait for both.
    server.setLatency("building/player", 100);
    expectOneSwitch("habitat", {"mesh/habitat_dome.3do"},
                    [&] { gameModes().showHabitat(ProfileManager::instance().id()); });
    expectOneSwitch("map", {}, [&] { gameModes().showMap(); });
}

TEST_F(LoadAhead, AFileThatNeverComesDoesNotHoldUpTheRest) {
    playToMap();
    const platform::Picture map = picture();
    // These are not released again, so only the end of the client's patience can bring the screen
    // up.
    holdBack({"compress/techtree_center_colorcode.atf"});
    gameModes().showResearch();
    // One frame twice as long as the whole patience must not use it up.
    frame(2 * LoadWait::PATIENCE_MS); // While the client itself is busy, no file can come.
    // Half the patience has passed and the map still stands. With the full one added below it is
    // one and a half, and the screen shows without its file.
    run(LoadWait::PATIENCE_MS / 2);
    EXPECT_LT(difference(picture(), map), 0.05);
    run(LoadWait::PATIENCE_MS);
    EXPECT_GT(difference(picture(), map), 0.5);
    EXPECT_TRUE(shown("uiImgResearchMenu"));
}

TEST_F(LoadAhead, ASidePanelStaysUntilTheNextOneShows) {
    playToMap();
    expectOneSwitch("panel", {}, [&] { tap("uiBtMap"); });
}

TEST_F(LoadAhead, TheMapIsUncoveredWithItsBuildingsAndMarkers) {
    createGuest();
    // The answer comes late enough that a map uncovered without waiting for it would lack its
    // buildings.
    server.setLatency("location/short", 500);
    waitFor([] { return World::existing() && !Loading::existing(); }, "the map", 60'000);
    // Takes the very first uncovered frame; it is compared with the picture half a second later,
    // by which time latecomers would have appeared.
    const platform::Picture first = shownFrame();
    run(500);
    EXPECT_LT(difference(first, picture()), 0.01) << "more than the guilds' emblems was missing";
}

TEST_F(LoadAhead, TheSplashStaysUntilTheFirstScreenIsThere) {
    waitFor([] { return !Splash::existing(); }, "the first frame");
    // Opaque black is what an empty window would show, so the first frame after the splash has to
    // differ from it widely.
    EXPECT_GT(difference(picture(), platform::Picture::filled(320, 180, 0xFF000000)), 0.5);
}

} // namespace
} // namespace quellan::test
