// The map under the player's hands.
#include <gtest/gtest.h>

#include <cstdint>
#include <functional>
#include <tuple>

#include "game/controller/Controller3D.h"
#include "game/manager/StateManager.h"
#include "game/world/World.h"
#include "game/world/WorldSettings.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/EntityManager.h"
#include "game/world/renderer/RendererContainer.h"
#include "harness/EventCounter.h"
#include "harness/LayoutCheck.h"
#include "harness/MathMatchers.h"
#include "harness/RawInput.h"
#include "harness/app/Game.h"
#include "harness/app/Home.h"
#include "screens/colony/ColonySelector.h"
#include "screens/map/UIMapContainer.h"
#include "system/UI/XUIManager.h"
#include "system/app/Stage.h"
#include "system/gfx/mesh/Mesh3D.h"

namespace quellan::test {
namespace {

namespace keys = platform::keys;

/// Points of the canvas that neither the overlay nor a marker covers.
constexpr Point OPEN_GROUND{900, 600};
constexpr Point OTHER_OPEN_GROUND{1800, 1000};
/// Far from every colony.
constexpr V3D WILDERNESS{455, 0, 455};

// Gestures are made in points of the canvas and judged by where the camera's target, heading and
// distance end up. The input functions beneath the helpers take pixels of the stage instead, so
// points handed to them are first multiplied by the interface's scale.
class MapMode : public GameTest {
protected:
    static World& world() { return World::instance(); }
    static CameraController& rig() { return world().cameraController(); }

    // Casts a canvas point onto the ground with the camera as it is now; the same point gives
    // another place once the map has moved.
    static V3D groundAt(Point canvas) {
        return Controller3D::groundPoint(*rig().camera(), Controller3D::toScreenPoint(canvas.x, canvas.y));
    }
    // Key movement depends on how long the key is down, so the time given here decides how far the
    // camera goes.
    void hold(std::uint32_t key, std::uint32_t milliseconds) {
        input::keyDown(key);
        run(milliseconds);
        input::keyUp(key);
    }
    // Long enough for the camera to catch up with its target after a drag.
    void glide() { run(1500); }
};

TEST_F(MapMode, DraggedGroundStaysUnderThePointerAndOnlyAStillPressIsATap) {
    lookAt({400, 0, 440});
    const EventCounter taps(Controller3D::instance(), Controller3D::TOUCH_EVENT);
    // Remembers the place under the pointer before the drag. Afterwards the same place has to lie
    // under the point of release, whatever the scale of the view.
    const V3D grabbed = groundAt(OPEN_GROUND);
    dragBetween(OPEN_GROUND, OTHER_OPEN_GROUND);
    glide();
    EXPECT_LT(distance(groundAt(OTHER_OPEN_GROUND), grabbed), 0.1);
    EXPECT_EQ(taps.count(), 0);
    tapAt(OPEN_GROUND);
    EXPECT_EQ(taps.count(), 1);

    // A release with Shift held is no tap, but it does end the drag.
    moveTo(OPEN_GROUND);
    // Keeps this press apart from the tap before it, so that the two are not taken together.
    run(500);
    press();
    input::keyDown(keys::SHIFT);
    release();
    input::keyUp(keys::SHIFT);
    run(500);
    const V3D resting = rig().target();
    // This drag starts on a button of the overlay, so the map must stay. It would move if the
    // release with Shift had left the earlier drag going.
    dragBetween(touchPoint("uiBtToggleSysMenu"), OTHER_OPEN_GROUND);
    EXPECT_EQ(rig().target(), resting);
    EXPECT_EQ(taps.count(), 1);
}

TEST_F(MapMode, OverAColonyTheWheelZoomsAndADragMovesTheMapWhileATapOpensIt) {
    const Colony& home = *Colony::find(HOME);
    // Once as a device without touch and once with it, since both have to treat the marker alike.
    for (const int fingers : {0, 1}) {
        Stage::instance().window().device().maxTouchPoints = fingers;
        lookAt(home.pos());
        // The colony's own button lies under the pointer, so the map only gets the wheel and the
        // drag if the marker lets them through.
        const Point colony = touchPoint(home.miniInfo()->find("uiBtSelect"));
        const V3D grabbed = groundAt(colony);
        const Point aside = colony + Point{300, 200};
        dragBetween(colony, aside);
        glide();
        EXPECT_LT(distance(groundAt(aside), grabbed), 0.1) << fingers;

        // The point is looked up again because the drag has moved the marker.
        wheelAt(touchPoint(home.miniInfo()->find("uiBtSelect")), -1);
        EXPECT_GT(rig().distance(), 17);
        for (const char* part : {"uiBtSelect", "uiImgPlate"}) { // the buildings and their name
            tap(home.miniInfo()->find(part));
            settle();
            EXPECT_TRUE(XScreen::isScreenOpen<ColonySelector>()) << part;
            // A screen left open would make the check of the next part pass without its tap.
            VeskScreen::closeScreens();
            settle();
        }
    }
}

TEST_F(MapMode, APinchThatBeginsOnAColonyZoomsAndOpensNothing) {
    const Colony& home = *Colony::find(HOME);
    lookAt(home.pos());
    // Touches are given in pixels of the stage, hence the scale.
    const Point colony = touchPoint(home.miniInfo()->find("uiBtSelect")) * XUIManager::instance().scale();
    input::touchDown(1, colony);
    input::touchDown(2, colony + Point{60, 0});
    input::touchMove(2, colony + Point{10, 0});
    input::touchUp(2, colony + Point{10, 0});
    input::touchUp(1, colony);
    settle();
    // The fingers come 50 pixels closer, from 60 to 10, and each pixel zooms by 0.02: 17 + 1 = 18.
    EXPECT_NEAR(rig().distance(), 18, 0.01);
    EXPECT_FALSE(XScreen::isScreenOpen<ColonySelector>());
}

TEST_F(MapMode, TwoQuickDragsAreNoDoubleClick) {
    lookAt({400, 0, 440});
    for (int flick = 0; flick < 2; ++flick) {
        moveTo(OPEN_GROUND);
        press();
        moveTo(OPEN_GROUND + Point{150, 0});
        moveTo(OPEN_GROUND + Point{300, 0});
        release();
    }
    // Both presses fall on the same point in quick succession. Taken as a double click they would
    // have zoomed away from the default of 17.
    EXPECT_EQ(rig().distance(), 17);
}

TEST_F(MapMode, KeysPanTurnAndZoomAndTheCompassLeadsHome) {
    lookAt(WILDERNESS);
    hold(keys::UP, 1000);
    hold(keys::RIGHT, 1000);
    // Starting 5 short of the edge in both directions, a second of each key would lead beyond it;
    // the target stops at 460.
    EXPECT_LT(distance(rig().target(), {460, 0, 460}), 0.5) << "the map's corner";
    hold(keys::LEFT, 1000);
    // In one second the map moves by the height of the camera, so panning is faster from further
    // up.
    EXPECT_NEAR(rig().target().x, 460 - rig().cameraPosition().y, 0.5);
    input::keyDown(keys::SHIFT);
    hold(keys::DOWN, 250);
    input::keyUp(keys::SHIFT);
    // A quarter of a second at four times the speed covers the same way as the full second before.
    EXPECT_NEAR(rig().target().z, 460 - rig().cameraPosition().y, 1.5) << "four times as fast";
    hold(keys::PERIOD, 500);
    // A quarter turn in half a second.
    EXPECT_NEAR(rig().targetBase().fw.x, -1, 0.01);
    hold(keys::MINUS, 500);
    // Half a second adds 15 to the default distance of 17.
    EXPECT_NEAR(rig().distance(), 32, 0.5);

    Controller3D::instance().resetZoom();
    Controller3D::instance().resetPosZoom();
    frame();
    EXPECT_EQ(rig().targetBase().fw, CameraController::HOME_HEADING);
    EXPECT_EQ(rig().target(), Colony::find(1)->pos());
    hold(keys::RIGHT, 100);
    // Panning by key has to let go of anything the camera follows.
    EXPECT_FALSE(rig().follow());
}

TEST_F(MapMode, ZoomingOutSwitchesToTheOverviewUnlessThatIsBlocked) {
    lookAt(WILDERNESS - V3D{20, 0, 20});
    const EventCounter switches(world(), World::TERRAIN_VISIBILITY_CHANGE_EVENT);
    // Runs a frame first, because the modes only adapt to a new distance when the world is
    // updated. The last element counts the switches since the test began.
    const auto state = [&] {
        frame();
        return std::tuple(world().terrainMode(), world().zoomMode(), world().terrainFactor(),
                          UIMapContainer::instance().visible(), switches.count());
    };
    wheelAt(OPEN_GROUND, -1);
    EXPECT_GT(rig().distance(), 17);
    rig().setInstantDistance(40);
    // At 40 the ground is half faded but still there, with its markers, and no switch has been
    // reported.
    EXPECT_EQ(state(), std::tuple(true, true, 0.5, true, 0));
    rig().setDistance(45);
    // At 45 the ground is gone, the markers are hidden and the first switch is reported.
    EXPECT_EQ(state(), std::tuple(false, true, 0.0, false, 1));
    world().blockZoomOut();
    // The block brings the full ground back although the distance has not been changed, which is
    // the second switch.
    EXPECT_EQ(state(), std::tuple(true, true, 1.0, true, 2));
    world().blockZoomOut(false);

    glide();
    const V3D tapped = groundAt(OPEN_GROUND);
    doubleTapAt(OPEN_GROUND);
    // From far away a double tap goes to the tapped place at a distance of 15; the next one, from
    // close by, goes out to 85.
    EXPECT_LT(distance(rig().target(), tapped), 0.1);
    EXPECT_EQ(rig().distance(), 15);
    doubleTapAt(OPEN_GROUND);
    EXPECT_EQ(rig().distance(), 85);
}

TEST_F(MapMode, DragsAndGesturesTurnAndZoomWithoutPanning) {
    // In pixels of the stage. The map turns by 0.36 degrees for each, and a drag zooms by 0.03 and a pinch by 0.02.
    const Point start = OPEN_GROUND * XUIManager::instance().scale();
    // The modifier is set before the press and cleared after the release, so it holds for the
    // whole drag.
    const auto dragBy = [&](Point way, bool alt) {
        input::moveMouse(start);
        alt ? input::keyDown(keys::ALT) : input::setRightButton(true);
        input::pressMouse(start);
        input::dragMouse(start + way, {.alt = alt});
        input::releaseMouse(start + way);
        alt ? input::keyUp(keys::ALT) : input::setRightButton(false);
    };
    // The first finger rests at the start and only the second moves, from one offset to the other.
    const auto moveSecondFinger = [&](Point from, Point to) {
        input::touchDown(1, start);
        input::touchDown(2, start + from);
        input::touchMove(2, start + to);
        input::touchUp(2, start + to);
        input::touchUp(1, start);
    };
    const struct {
        const char* name;
        std::function<void()> gesture;
        V3D heading;
        double distance;
    } cases[] = {
        {"drag with Alt",
         [&] {
             // 250 pixels across turn by 90 degrees, and 100 down zoom from 20 to 23.
             dragBy({250, 100}, true);
         },
         V3D::INV_X_AXIS, 23},
        {"drag with the right button",
         [&] {
             // The opposite way: a quarter turn to the other side, and 20 - 3 = 17.
             dragBy({-250, -100}, false);
         },
         V3D::X_AXIS, 17},
        {"twist",
         [&] {
             // The second finger goes a quarter of the way round the first. Their gap stays at 100
             // pixels, so the distance stays at 20.
             moveSecondFinger({100, 0}, {0, -100});
         },
         V3D::INV_X_AXIS, 20},
        {"pinch",
         [&] {
             // The gap shrinks by 200 pixels, which adds 4 to the distance; the direction between
             // the fingers is unchanged, so nothing turns.
             moveSecondFinger({300, 0}, {100, 0});
         },
         CameraController::HOME_HEADING, 24},
    };
    const V3D place = WILDERNESS - V3D{20, 0, 20};
    for (const auto& [name, gesture, heading, distance] : cases) {
        SCOPED_TRACE(name);
        // Undoes the turn of the case before, which would otherwise add to this one.
        Controller3D::instance().resetZoom();
        lookAt(place, 20);
        gesture();
        run(500);
        EXPECT_TRUE(isNear(rig().targetBase().fw, heading));
        EXPECT_NEAR(rig().distance(), distance, 0.01);
        EXPECT_EQ(rig().target(), place);
    }
}

TEST_F(MapMode, ATapPicksTheNearestShownEntityWithinReach) {
    Colony& home = *Colony::find(HOME);
    Factory& factory = homeFactory(GoodType::SALTS);
    Transporter& transporter = driveHalfwayTo(factory);
    lookAt(home.pos());
    // Touches the map at a place on the ground and tells whether exactly this entity was selected,
    // and only once.
    const auto picks = [&](WorldEntity& entity, const V3D& place) {
        const EventCounter selections(entity, WorldEntity::SELECTED);
        const Point point = canvasPoint(place);
        world().touch(Controller3D::toScreenPoint(point.x, point.y));
        return selections.count() == 1;
    };
    // A colony's reach ends between 1.3 and 1.5, a transporter's between 0.9 and 1.1.
    EXPECT_FALSE(picks(home, home.pos() + V3D{1.5, 0, 0}));
    EXPECT_TRUE(picks(home, home.pos() + V3D{1.3, 0, 0}));
    const V3D midway = transporter.pos();
    EXPECT_FALSE(picks(transporter, midway + V3D{1.1, 0, 0})) << "its reach is shorter";
    EXPECT_TRUE(picks(transporter, midway + V3D{0.9, 0, 0}));

    // A waiting transporter is hidden. Its location would win anyway, so that steps aside.
    transporter.applyData({{"from", factory.id()}, {"to", HOME}, {"started", 1000}, {"arrives", 2000}});
    transporter.wait();
    // The two now lie 1 apart, so both points below are within the colony's reach. The nearer one
    // wins: at 0.4 the colony, at 0.6 the factory.
    factory.setPos(home.pos().x + 1, home.pos().y, home.pos().z);
    EXPECT_FALSE(picks(transporter, transporter.pos()));
    EXPECT_TRUE(picks(home, home.pos() + V3D{0.4, 0, 0}));
    EXPECT_TRUE(picks(factory, home.pos() + V3D{0.6, 0, 0}));
}

TEST_F(MapMode, ATappedTransporterOpensItsPanelAndIsFollowedUntilTheMapIsMoved) {
    const Factory& factory = homeFactory(GoodType::SALTS);
    Transporter& transporter = driveHalfwayTo(factory);
    frame();
    const V3D tapped = transporter.pos();
    tapEntity(transporter.id());
    waitForElement("uiTransporterSelector");
    // One frame of well over an hour carries the transporter far along its way, and the next two
    // let the camera catch up.
    frame(5'000'000);
    frames(2);
    EXPECT_GT(distance(transporter.pos(), tapped), 1);
    EXPECT_LT(distance(rig().target(), transporter.pos()), 0.01);

    // Once moved by hand, the map must not be pulled back to the transporter.
    hold(keys::LEFT, 500);
    frames(2);
    EXPECT_GT(distance(rig().target(), transporter.pos()), 1);
}

TEST_F(MapMode, ATransporterWearsThePaintOfItsGroup) {
    const struct {
        const char* group;
        int type;
        std::uint32_t paint;
    } cases[] = {{"all", 1, 0xFFFFFF},
                 {"solid", 2, 0xFF561B},
                 {"liquid", 3, 0x3888B4},
                 {"gas", 4, 0xFFD04E},
                 {"bonus", 101, 0xB917E6}};
    for (const auto& [group, type, paint] : cases) {
        // The offset gives each an id of its own, such as 9101 for type 101.
        const Transporter& added = *ownFleet().createTransporter({{"id", 9000 + type}, {"typeId", type}, {"state", 1}});
        // Only the colour is compared; the mask drops the alpha.
        EXPECT_EQ(added.createMesh(1)->extraColor() & 0xFFFFFF, paint) << group;
    }
}

TEST_F(MapMode, AMarkerStaysOverItsLocation) {
    Factory& factory = homeFactory(GoodType::SALTS);
    // Compares both in canvas points. The marker has some room, as it need not be centred exactly
    // on the ground it belongs to.
    const auto expectOver = [&] {
        const Point marker = drawnBox(*factory.miniInfo()).centre();
        const Point ground = canvasPoint(factory.pos());
        EXPECT_NEAR(marker.x, ground.x, 40);
        EXPECT_NEAR(marker.y, ground.y, 40);
    };
    // Off-centre in two directions, so a marker stuck to the middle of the window would be found
    // out.
    for (const V3D& offset : {V3D{4, 0, -3}, V3D{-5, 0, 2}}) {
        lookAt(factory.pos() + offset);
        expectOver();
    }
    // The camera stays, but the new shape of the window puts the factory elsewhere on the canvas,
    // and the marker has to follow.
    resize(1900, 700);
    expectOver();
}

TEST_F(MapMode, TheEndOfTheGameIsCelebrated) {
    const int effects = RendererContainer::instance().numChildren();
    StateManager::instance().applyData(
        {{"era", 7}, {"hasEnded", true}, {"nextLocationTick", 99}, {"nextScoreTick", 99}});
    EXPECT_GT(RendererContainer::instance().numChildren(), effects);
    // Lets the new effects run for a while, so that an error in them would surface here.
    run(200);
}

} // namespace
} // namespace quellan::test
