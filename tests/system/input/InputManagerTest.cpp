/*
 * Feeds raw mouse, touch, wheel and key input through the stage and checks which events
 * InputManager makes of it. The fixture notes the name of each event it listens for in one string,
 * and heard() returns that string and empties it, so an expectation covers what happened since the
 * last call. Time moves only through the fake clock, which the rules for double clicks and mouse
 * echoes depend on.
 */
#include "system/input/InputManager.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <string>
#include <utility>

#include "harness/FakeClock.h"
#include "harness/Printers.h"
#include "harness/RawInput.h"
#include "system/app/Stage.h"

namespace quellan::test {
namespace {

using namespace input;
namespace keys = platform::keys;

class InputManagerTest : public testing::Test {
protected:
    InputManagerTest() {
        manager.init();
        note(InputEvent::TOUCH_EVENT, "down");
        note(InputEvent::TOUCH_FINISHED_EVENT, "up");
        note(InputEvent::DOUBLE_TOUCH_EVENT, "double");
        note(InputEvent::ZOOM_EVENT, "zoom");
        note(InputEvent::ROTATION_EVENT, "turn");
        note(KeyEvent::KEY_DOWN, "keyDown");
        note(KeyEvent::KEY_UP, "keyUp");
        note(KeyEvent::KEYS_RELEASED, "released");
        // Mouse input is ignored for this many frames after a touch. Running past them first makes
        // sure that a test's own clicks are heard.
        runFrames(InputManager::FRAMES_OF_MOUSE_ECHO);
    }

    void note(EventType type, const char* name) {
        manager.addXEventListener(type, Listener::unowned([this, name](XEvent& event) {
                                      mHeard += mHeard.empty() ? name : std::string(" ") + name;
                                      if (event.type == InputEvent::ZOOM_EVENT) {
                                          // Copies the event, so that a test can read it after the
                                          // dispatch is over.
                                          zoom = static_cast<InputEvent&>(event);
                                      } else if (event.type == InputEvent::ROTATION_EVENT) {
                                          turn = static_cast<InputEvent&>(event).getDeltaRotation();
                                      }
                                  }));
    }

    void runFrames(int count) { clock.run(count * FakeClock::FRAME_MS); }
    std::string heard() { return std::exchange(mHeard, {}); }

    FakeClock clock;
    InputManager& manager = InputManager::instance();
    InputEvent zoom{InputEvent::ZOOM_EVENT};
    double turn = 0;

private:
    std::string mHeard;
};

TEST_F(InputManagerTest, AKeyThatIsReleasedInATextFieldIsNotHeldForEver) {
    keyDown('W');
    manager.textInputLock();
    keyUp('W');
    keyDown('A');
    manager.textInputUnlock();
    EXPECT_FALSE(manager.isKeyDown('W') || manager.isKeyDown('A'));
    // The release of W is reported once although the lock was on, and the press of A under the
    // lock is neither reported nor held.
    EXPECT_EQ(heard(), "keyDown keyUp released");
}

TEST_F(InputManagerTest, TwoReleasesWithin300MsAreADoubleClick) {
    click({5, 5});
    clock.frame(300);
    click({5, 5});
    EXPECT_EQ(heard(), "down up down up");
    // The limit is exclusive: 300 ms apart was two single clicks, 299 ms is a double one. The
    // double event takes the place of the second "up".
    clock.frame(299);
    click({5, 5});
    EXPECT_EQ(heard(), "down up double");
    pressMouse({5, 5});
    dragMouse({200, 5});
    releaseMouse({200, 5});
    click({200, 5});
    EXPECT_EQ(heard(), "down up down up") << "a drag is half of no double click";
}

TEST_F(InputManagerTest, ADoubleClickCountsHoweverLongTheFramesTake) {
    const auto releaseAt = [](std::int64_t time) {
        Stage::instance().dispatchInput({.kind = platform::WindowEvent::Kind::MouseUp, .time = time});
    };
    const std::int64_t first = clock.milliseconds();
    releaseAt(first);
    clock.frame(400);
    // The frame took 400 ms, but the events carry times only 200 ms apart, and those decide.
    releaseAt(first + 200);
    EXPECT_EQ(heard(), "up up double");
}

TEST_F(InputManagerTest, TheMouseEchoOfATouchIsIgnored) {
    touchDown(1, {5, 5});
    touchUp(1, {5, 5});
    EXPECT_EQ(heard(), "down up");
    // After 19 frames a click still passes for an echo; one frame more and it is heard.
    runFrames(19);
    click({5, 5});
    EXPECT_EQ(heard(), "");
    runFrames(1);
    click({5, 5});
    EXPECT_EQ(heard(), "down up");
}

TEST_F(InputManagerTest, ADragSumsItsStepsAndTheNextClickStartsAfresh) {
    pressMouse({100, 100});
    dragMouse({130, 90});
    dragMouse({110, 90});
    EXPECT_TRUE(manager.isGestureActive());
    releaseMouse({110, 90});
    // The steps are 30, -10 and -20, 0. The slide adds them with their signs to 10, -10, while the
    // absolute delta adds their sizes: 30 + 10 + 20 = 60. Both remain readable after the release,
    // until the next press.
    EXPECT_EQ(manager.getAsoluteSlideDelta(), (Point{10, -10}));
    EXPECT_EQ(manager.getAsoluteDelta(), 60);
    EXPECT_FALSE(manager.isGestureActive());

    pressMouse({110, 90});
    EXPECT_EQ(manager.getAsoluteDelta(), 0);
}

TEST_F(InputManagerTest, ADragWithAltOrTheRightButtonTurnsAndZooms) {
    pressMouse({100, 100});
    dragMouse({110, 105}, {.alt = true});
    EXPECT_DOUBLE_EQ(turn, 3.6);
    EXPECT_DOUBLE_EQ(zoom.deltaZoom(), -0.15);
    setRightButton(true);
    dragMouse({120, 105});
    // Each step sends a turn and a zoom, even the second, which has no vertical part. Such a drag
    // does not count as a slide, so the absolute delta stays 0.
    EXPECT_EQ(heard(), "down turn zoom turn zoom");
    EXPECT_EQ(manager.getAsoluteDelta(), 0);
}

TEST_F(InputManagerTest, TheWheelZoomsOnlyOnceAskedFor) {
    turnWheel({7, 8}, 1);
    manager.enableEvent(InputEvent::ZOOM_EVENT);
    // Enabling the event twice must not make one turn of the wheel zoom twice.
    manager.enableEvent(InputEvent::ZOOM_EVENT);
    turnWheel({7, 8}, 1);
    EXPECT_EQ(heard(), "zoom");
    EXPECT_EQ(zoom.deltaZoom(), 3);
    EXPECT_EQ(zoom.position(), (Point{7, 8}));
}

TEST_F(InputManagerTest, APinchZoomsAtItsMiddleAndCountsEachStepOnce) {
    touchDown(1, {100, 100});
    touchDown(2, {200, 100});
    EXPECT_EQ(heard(), "down zoom");
    touchMove(2, {250, 100});
    // The fingers go from 100 to 150 pixels apart, and 50 pixels make a zoom of 1. The next step,
    // from 150 to 160, adds 10 pixels and so 0.2; measured from the start it would be 1.2.
    EXPECT_DOUBLE_EQ(zoom.deltaZoom(), 1);
    EXPECT_EQ(zoom.position(), (Point{175, 100}));
    touchMove(1, {90, 100});
    EXPECT_DOUBLE_EQ(zoom.deltaZoom(), 0.2);
    heard();
    touchUp(1, {90, 100});
    touchUp(2, {250, 100});
    EXPECT_EQ(heard(), "up up");
}

TEST_F(InputManagerTest, ATwistTakesTheShortWayRound) {
    touchDown(1, {0, 510});
    touchDown(2, {573, 500});
    // A plain difference of the two angles would be 358 degrees, where the fingers really turned
    // by 2.
    touchMove(1, {0, 490}); // from 179 degrees to -179
    EXPECT_NEAR(turn, -2, 0.01);

    // This move only brings the fingers to one degree off the vertical. The next one puts both at
    // x = 573, where a slope could not be computed by division.
    touchMove(1, {563, 1073});
    touchMove(1, {573, 1073}); // into the vertical
    EXPECT_NEAR(turn, 1, 0.01);
}

TEST_F(InputManagerTest, ADoubleTapNeedsTheSameSpot) {
    // All taps are close enough in time. The second is 550 pixels from the first and stays single,
    // while the third is off by just 3 and 2 pixels and makes a double.
    for (const Point spot : {Point{50, 50}, Point{600, 50}, Point{603, 52}}) {
        touchDown(1, spot);
        touchUp(1, spot);
        clock.frame(100);
    }
    EXPECT_EQ(heard(), "down up down up down up double");
}

TEST_F(InputManagerTest, KeysAreSentOnChangeOnly) {
    keyDown('A');
    keyDown('A');
    pressKey(keys::SHIFT);
    EXPECT_TRUE(manager.isKeyDown('A'));
    keyUp('A');
    // The repeated press of A is dropped, and "released" waits until the last held key is up, so
    // Shift alone does not cause it.
    EXPECT_EQ(heard(), "keyDown keyDown keyUp keyUp released");

    keyDown('A');
    // Losing the window's focus forgets the held keys silently: no "keyUp" is heard now, nor when
    // the real release comes.
    Stage::instance().dispatchInput({.kind = platform::WindowEvent::Kind::Deactivate});
    EXPECT_FALSE(manager.isAnyKeyDown());
    keyUp('A');
    EXPECT_EQ(heard(), "keyDown");
}

} // namespace
} // namespace quellan::test
