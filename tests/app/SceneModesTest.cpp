// The camera input in the habitat and in the tech tree, and the way back to the map.

#include <gtest/gtest.h>

#include <string>

#include "app/modes/GameModeExit.h"
#include "game/controller/Controller3D.h"
#include "game/world/World.h"
#include "game/world/renderer/ViewRenderer.h"
#include "game/world/renderer/WorldRenderer.h"
#include "harness/app/Home.h"
#include "harness/app/Sites.h"
#include "screens/GameModes.h"
#include "system/gamemode/GameModeManager.h"

namespace quellan::test {
namespace {

/// Points of the canvas that neither the overlay nor a marker covers.
constexpr Point DRAG_START{700, 300};
// Only the x differs, so a drag between the two goes 200 canvas units to the right and not at all
// up or down.
constexpr Point DRAG_END{900, 300};

// The tests drive the game through taps, drags and the wheel, then read the camera controller of
// the mode they are in. Which mode that is shows in the scene at the bottom of the view.
class SceneModes : public GameTest {
protected:
    // A mode may have to wait for its data before it replaces the scene, so the controller is
    // asked for only once the picture has come to rest. Right after the tap it could still be the
    // one of the mode being left.
    CameraController& enter(const char* button) {
        tap(button);
        comeToRest(*this);
        return *gameModes().cameraController();
    }
    static RenderObject* scene() { return ViewRenderer::instance().getChildAt(0); }
};

TEST_F(SceneModes, ADragTurnsTheHabitatAndMovesNeitherItNorTheMap) {
    // A copy, because the controller goes on changing its own base while the habitat is open.
    const Base3D onMap = World::instance().cameraController().targetBase();
    CameraController& rig = enter("uiBtOpenHabitat");
    EXPECT_EQ(scene(), &HabitatRenderer::instance());
    const Base3D before = rig.targetBase();
    dragBetween(DRAG_START, DRAG_END);
    EXPECT_EQ(rig.target(), before.pos);
    // For unit vectors a dot product below 0.99 means a turn of more than about 8 degrees, so a
    // mere tremble of the camera does not pass for a turn.
    EXPECT_LT(dot(rig.targetBase().fw, before.fw), 0.99);

    const CameraController& mapRig = enter("uiBtOpenMap");
    EXPECT_EQ(scene(), &WorldRenderer::instance());
    // The map's scene is one of three children. A fourth would be a scene that the habitat left
    // behind.
    EXPECT_EQ(ViewRenderer::instance().numChildren(), 3);
    EXPECT_EQ(mapRig.target(), onMap.pos);
}

TEST_F(SceneModes, WhileTheHabitatIsOnItsWayTheInputIsForTheMap) {
    const CameraController& habitat = HabitatRenderer::instance().cameraController();
    const V3D heading = habitat.camFw();
    // Heading and distance are kept by value before any input, to be compared at the end with what
    // the habitat's camera has then.
    const double habitatDistance = habitat.distance();
    const CameraController& map = World::instance().cameraController();
    const auto groundAt = [&map](Point canvas) {
        return Controller3D::groundPoint(*map.camera(), Controller3D::toScreenPoint(canvas.x, canvas.y));
    };
    // Without this answer the habitat cannot open, which holds the game between the two modes for
    // as long as the test needs.
    server.holdAnswers("building/player");
    tap("uiBtOpenHabitat");
    const double far = map.distance();
    wheelAt(DRAG_START, -1);
    EXPECT_GT(map.distance(), far);
    // The zoom has to end first. While it runs, the ground under a fixed point of the canvas keeps
    // shifting, and the point grabbed below would be out of date at once.
    run(1000);
    const V3D grabbed = groundAt(DRAG_START);
    dragBetween(DRAG_START, DRAG_END);
    run(1000);
    ASSERT_EQ(scene(), &WorldRenderer::instance());
    // A drag is right when the ground that was under its start now lies under its end. The
    // tolerance is in world units, not in pixels.
    EXPECT_LT(distance(groundAt(DRAG_END), grabbed), 0.1);
    tap("uiBtCompass");
    run(1000);
    EXPECT_LT(distance(map.target(), Colony::find(HOME)->pos()), 0.1);

    server.releaseAnswers("building/player");
    comeToRest(*this);
    ASSERT_EQ(scene(), &HabitatRenderer::instance());
    // Compared exactly, without a tolerance: the wheel, the drag and the compass above were all
    // for the map, so the habitat's camera must not have moved by the least amount.
    EXPECT_EQ(habitat.camFw(), heading);
    EXPECT_EQ(habitat.distance(), habitatDistance);
}

TEST_F(SceneModes, TheTechTreeFollowsADragAndTheCompassLeadsToItsRoot) {
    CameraController& rig = enter("uiBtResearchMode");
    const auto groundAt = [&rig](Point canvas) {
        return Controller3D::groundPoint(*rig.camera(), Controller3D::toScreenPoint(canvas.x, canvas.y));
    };
    const V3D grabbed = groundAt(DRAG_START);
    dragBetween(DRAG_START, DRAG_END);
    comeToRest(*this);
    EXPECT_LT(distance(groundAt(DRAG_END), grabbed), 0.1);
    Controller3D::instance().resetPosZoom();
    // Read without running a frame, so the target itself has to be at the origin at once, however
    // long the picture takes to follow.
    EXPECT_EQ(rig.target(), V3D::ZERO);
}

TEST_F(SceneModes, DragsAndTheWheelReachTheSceneThroughItsMarkers) {
    const auto workAt = [this](CameraController& rig, const UIDriver::Target& button) {
        const Base3D before = rig.targetBase();
        const double near = rig.distance();
        // Taken once, before the wheel changes the view. The drag then starts from this same
        // point, wherever the zoom has moved the marker.
        const Point marker = touchPoint(button);
        wheelAt(marker, 1);
        EXPECT_LT(rig.distance(), near);
        dragBetween(marker, marker + Point{200, 0});
        // Either change will do, because the same steps serve both scenes: the habitat turns
        // around a fixed target, while the tech tree shifts its target.
        EXPECT_TRUE(rig.target() != before.pos || rig.targetBase().fw != before.fw);
    };
    CameraController& habitat = enter("uiBtOpenHabitat");
    workAt(habitat, turnToSite(*this, 4).find("uiBtInfo"));
    CameraController& research = enter("uiBtResearchMode");
    workAt(research, "uiBtResearch");
}

// Needs a game of its own, since the round has to be in era 7 from the start.
TEST(TechTree, EachOfManyQuickClicksOnTheArrowLeadsOneEraBack) {
    Game game({.round = {.era = 7}});
    game.playToMap();
    game.tap("uiBtResearchMode");
    comeToRest(game);
    game.hover("uiBtPrevious");
    // Seven clicks: the first has to show 7 and the last 1. The loop itself asks for no frame, so
    // the text must follow from the click alone.
    for (int era = 7; era > 0; --era) { // Slow frames may leave none between two clicks.
        game.press();
        game.release();
        EXPECT_EQ(game.text("uiTxtPhase"), std::to_string(era));
    }
    comeToRest(game);
    EXPECT_TRUE(game.shown("uiCard"));
}

TEST_F(SceneModes, TheExitModeEndsAVisit) {
    // The second round starts from the map that the first one came back to, so it also shows that
    // a visit can follow an exit.
    for (const char* button : {"uiBtOpenHabitat", "uiBtResearchMode"}) {
        enter(button);
        GameModeManager::instance().setGameMode(make<GameModeExit>());
        // Checked right after the switch, with no frame in between: the view has to be empty as
        // soon as the mode is set.
        EXPECT_EQ(ViewRenderer::instance().numChildren(), 0);
        createGuest();
        playToMap();
        EXPECT_EQ(scene(), &WorldRenderer::instance());
    }
}

} // namespace
} // namespace quellan::test
