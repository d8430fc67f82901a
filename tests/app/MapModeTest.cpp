// The map under the player's hands.
#include "game/controller/Controller3D.h"
#include "game/manager/StateManager.h"
#include "game/world/World.h"
#include "game/world/WorldSettings.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/renderer/RendererContainer.h"
#include "harness/EventCounter.h"
#include "harness/MathMatchers.h"
#include "harness/RawInput.h"
#include "harness/app/Game.h"
#include "screens/map/UIMapContainer.h"
#include "system/UI/XUIManager.h"

namespace quellan::test {
namespace {

namespace keys = platform::keys;

/// Points of the canvas that neither the overlay nor a marker covers.
constexpr Point OPEN_GROUND{900, 600};
constexpr Point OTHER_OPEN_GROUND{1800, 1000};
/// Far from every colony.
constexpr V3D WILDERNESS{455, 0, 455};

class MapMode : public GameTest {
protected:
    static World& world() { return World::instance(); }
    static CameraController& rig() { return world().cameraController(); }

    static V3D groundAt(Point canvas) {
        return Controller3D::groundPoint(*rig().camera(), Controller3D::toScreenPoint(canvas.x, canvas.y));
    }
    void hold(std::uint32_t key, std::uint32_t milliseconds) {
        input::keyDown(key);
        run(milliseconds);
        input::keyUp(key);
    }
    void glide() { run(1500); }
};

TEST_F(MapMode, DraggedGroundStaysUnderThePointerAndOnlyAStillPressIsATap) {
    lookAt({400, 0, 440});
    const EventCounter taps(Controller3D::instance(), Controller3D::TOUCH_EVENT);
    const V3D grabbed = groundAt(OPEN_GROUND);
    dragBetween(OPEN_GROUND, OTHER_OPEN_GROUND);
    glide();
    EXPECT_LT(distance(groundAt(OTHER_OPEN_GROUND), grabbed), 0.1);
    EXPECT_EQ(taps.count(), 0);
    tapAt(OPEN_GROUND);
    EXPECT_EQ(taps.count(), 1);

    // A release with Shift held is no tap, but it does end the drag.
    moveTo(OPEN_GROUND);
    run(500);
    press();
    input::keyDown(keys::SHIFT);
    release();
    input::keyUp(keys::SHIFT);
    run(500);
    const V3D resting = rig().target();
    dragBetween(touchPoint("uiBtToggleSysMenu"), OTHER_OPEN_GROUND);
    EXPECT_EQ(rig().target(), resting);
    EXPECT_EQ(taps.count(), 1);
}

TEST_F(MapMode, KeysPanTurnAndZoomAndTheCompassLeadsHome) {
    lookAt(WILDERNESS);
    hold(keys::UP, 1000);
    EXPECT_NEAR(rig().target().z, 460, 0.5) << "the map's edge";
    hold(keys::LEFT, 1000);
    EXPECT_NEAR(rig().target().x, WILDERNESS.x - rig().cameraPosition().y, 0.5);
    hold(keys::PERIOD, 500);
    EXPECT_NEAR(rig().targetBase().fw.x, -1, 0.01);
    hold(keys::MINUS, 500);
    EXPECT_NEAR(rig().distance(), 32, 0.5);

    Controller3D::instance().resetZoom();
    Controller3D::instance().resetPosZoom();
    frame();
    EXPECT_EQ(rig().targetBase().fw, CameraController::HOME_HEADING);
    EXPECT_EQ(rig().target(), Colony::find(1)->pos());
    hold(keys::RIGHT, 100);
    EXPECT_FALSE(rig().follow());
}

TEST_F(MapMode, ZoomingOutSwitchesToTheOverviewUnlessThatIsBlocked) {
    lookAt(WILDERNESS - V3D{20, 0, 20});
    const EventCounter switches(world(), World::TERRAIN_VISIBILITY_CHANGE_EVENT);
    const auto state = [&] {
        frame();
        return std::tuple(world().terrainMode(), world().zoomMode(), world().terrainFactor(),
                          UIMapContainer::instance().visible(), switches.count());
    };
    wheelAt(OPEN_GROUND, -1);
    EXPECT_GT(rig().distance(), 17);
    rig().setDistance(40);
    EXPECT_EQ(state(), std::tuple(true, true, 0.5, true, 0));
    rig().setDistance(45);
    EXPECT_EQ(state(), std::tuple(false, true, 0.0, false, 1));
    world().blockZoomOut();
    EXPECT_EQ(state(), std::tuple(true, true, 1.0, true, 2));
    world().blockZoomOut(false);

    glide();
    const V3D tapped = groundAt(OPEN_GROUND);
    doubleTapAt(OPEN_GROUND);
    EXPECT_LT(distance(rig().target(), tapped), 0.1);
    EXPECT_EQ(rig().distance(), 15);
    doubleTapAt(OPEN_GROUND);
    EXPECT_EQ(rig().distance(), 85);
}

TEST_F(MapMode, ATapPicksTheNearestShownEntityWithinReach) {
    Colony& home = *Colony::find(1);
    lookAt(home.pos());
    const EventCounter picks(home, WorldEntity::SELECTED);
    const auto touchBeside = [&](double offset) {
        const Point point = canvasPoint(home.pos() + V3D{offset, 0, 0});
        world().touch(Controller3D::toScreenPoint(point.x, point.y));
        return picks.count();
    };
    EXPECT_EQ(touchBeside(1.5), 0);
    EXPECT_EQ(touchBeside(1.3), 1);
    settle();
    tapEntity(home.id());
    EXPECT_EQ(picks.count(), 2);
}

TEST_F(MapMode, TheEndOfTheGameIsCelebrated) {
    const int effects = RendererContainer::instance().numChildren();
    StateManager::instance().applyData(
        {{"era", 7}, {"hasEnded", true}, {"nextLocationTick", 99}, {"nextScoreTick", 99}});
    EXPECT_GT(RendererContainer::instance().numChildren(), effects);
    run(200);
}

} // namespace
} // namespace quellan::test
