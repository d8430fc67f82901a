// The canvas, hit testing, routing, dragging and sliding.

#include <gtest/gtest.h>

#include <array>
#include <deque>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "harness/RawInput.h"
#include "harness/UITest.h"
#include "system/UI/XButton.h"
#include "system/UI/XList.h"
#include "system/UI/XSlider.h"
#include "system/UI/events/XDropEvent.h"
#include "system/UI/events/XSlideEvent.h"
#include "system/UI/events/XUITouchEvent.h"

namespace quellan::test {
namespace {

// Plays pointer input into a canvas and checks which element it reaches and which events come of
// it. A typical test puts up elements with show(), lets note() log the events of interest by their
// type, moves, presses or taps, and compares the log through heard(). Reading the log empties it,
// so a comparison covers only what has happened since the last one. The tests lead from the shape
// of the canvas and the search for a hit to quick taps on things that come and go, and on to
// exclusive input, dragging and sliding.
class PointerTest : public UITest {
protected:
    PointerTest() : UITest(1024, 768) {}

    // The listener keeps the pointer type and not a copy of its text, so the text must live as
    // long as the listener. The tests here pass string literals.
    void note(XEventDispatcher& sender, const char* type) {
        sender.addXEventListener(type, Listener::unowned([this, type] { mHeard += std::string(type) + " "; }));
    }
    std::string heard() { return std::exchange(mHeard, {}); }

    // An empty result means that nothing was hit, but an unnamed element would give the same, so
    // the layouts name what a point is meant to find.
    static std::string hitAt(double x, double y) {
        const XDisplayObject* hit = XUIManager::findInBounds(root(), x, y);
        return hit ? hit->name() : "";
    }

private:
    std::string mHeard;
};

TEST_F(PointerTest, TheCanvasGrowsToTheStagesShape) {
    XDisplayObject& filler = show(R"(<element width="100%" height="100%"/>)");
    // The canvas starts at 2048 x 1536 on a stage of 1024 x 768, a scale of 0.5. The rectangle
    // then runs from 1.5 to 3.5 and is rounded outwards to 1 and 4, hence a size of 3.
    EXPECT_EQ(root().scaleRectangleToScreen({3, 3, 4, 4}), (Rectangle{1, 1, 3, 3}));
    note(root(), "XUIResize");
    // The canvas is never smaller than 2048 x 1536 in these cases; the side that has room to spare
    // grows. For 1280 x 720 the height stays 1536 and the width becomes 1536 * 1280 / 720 =
    // 2730.67, cut to 2730. Each case differs from the size before it, so each must send one
    // resize event.
    const std::array<int, 4> cases[] = {
        {1280, 720, 2730, 1536}, {768, 1024, 2048, 2730}, {1, 1, 2048, 2048}, {1024, 768, 2048, 1536}};
    for (const auto [width, height, canvasWidth, canvasHeight] : cases) {
        resize(width, height);
        EXPECT_EQ(filler.bounds(), (Rectangle{0, 0, 1.0 * canvasWidth, 1.0 * canvasHeight}));
        // The scale belongs to the canvas width after it was cut to whole units: 1280 / 2730, not
        // 720 / 1536.
        EXPECT_DOUBLE_EQ(root().scale() * canvasWidth, width);
        EXPECT_EQ(heard(), "XUIResize ");
    }
}

TEST_F(PointerTest, HitsFollowOrderTransformsClipsAndFlags) {
    show(R"(<element width="2000" height="1000" clickable="false">
        <element name="under" width="100" height="100"/><element name="over" x="50" width="100" height="100"/>
        <element name="turned" x="200" y="100" width="200" height="20" rotation="90" scale="2"/>
        <element name="clip" x="600" width="100" height="100" clip="true">
            <element name="inside" x="50" width="200" height="100"/></element>
        <element name="whole" x="900" width="100" height="100" clickableChildren="false">
            <element name="part" width="200" height="100"/></element>
        <element x="1200" width="100" height="100" enable="false"><element name="off" width="99" height="99"/></element>
        <element name="flat" x="1400" width="100" height="100" scale="0"/><hook name="model" width="99" height="99"/>
        </element>)");
    // It is added and measured after show(), with no frame run in between. None of the points
    // below lies on it, as it begins at x 1600.
    root().addElement(*inlineLayout(R"(<element name="undrawn" x="1600" width="100" height="100"/>)"))->bounds();
    // "over" comes later than "under" and so wins at 60, but ends before 150, as a right edge is
    // outside. "turned" spins about its centre (300, 110) and covers x 280 to 320 and y -90 to
    // 310, so it holds (300, 300) but no longer (390, 110). "inside" reaches to 850 but is clipped
    // at 700. The hook lies over the first two points and is still passed by.
    const std::pair<Point, const char*> cases[] = {
        {{0, 0}, "under"}, {{60, 10}, "over"},   {{150, 10}, ""},  {{300, 300}, "turned"},
        {{390, 110}, ""},  {{660, 9}, "inside"}, {{710, 9}, ""},   {{910, 9}, "whole"},
        {{1050, 9}, ""},   {{1210, 9}, ""},      {{1450, 50}, ""},
    };
    for (const auto& [point, name] : cases) {
        EXPECT_EQ(hitAt(point.x, point.y), name) << point.x << ", " << point.y;
    }
}

TEST_F(PointerTest, TheRootReportsWhatHitsAndWhatMisses) {
    XDisplayObject& box = show(R"(<element width="100" height="100"/>)");
    // The names ending in "Outside" are for input that hits no element, the others for input that
    // does, except that touchObject and touchFinished come in both cases.
    for (const char* type : {"xuiTouchclick", "xuiTouchMove", "touchZoom", "clickOutside", "clickDoubleOutside",
                             "upOutside", "moveOutside", "touchZoomOutside", "touchFinished", "touchObject"}) {
        note(root(), type);
    }
    tap(box);
    EXPECT_EQ(heard(), "xuiTouchMove xuiTouchclick touchObject touchFinished ");
    wheel(box, 1);
    EXPECT_EQ(heard(), "xuiTouchMove touchZoom ");
    // A tap on nothing sends this whole sequence, so two quick taps send it twice. The double
    // click is reported once, after the second tap has finished.
    const std::string miss = "moveOutside clickOutside touchObject upOutside touchFinished ";
    doubleTapAt({500, 500});
    EXPECT_EQ(heard(), miss + miss + "clickDoubleOutside ");
    wheelAt({500, 500}, 1);
    EXPECT_EQ(heard(), "moveOutside touchZoomOutside ");
}

TEST_F(PointerTest, QuickTapsThatCloseSomethingAreNoDoubleTapOnWhatLiesBehind) {
    note(root(), "clickDoubleOutside");
    // With 1 the button goes at the first tap and the second falls on the empty stage; with 2 it
    // takes both and goes at the last. Neither may be heard as a double tap outside.
    for (const int tapsNeeded : {1, 2}) {
        XDisplayObject& button = show(R"(<button width="100" height="100"/>)");
        int taps = 0;
        button.addXEventListener(XButton::PRESSED_EVENT, Listener::unowned([&] {
                                     if (++taps == tapsNeeded) {
                                         button.dispose();
                                     }
                                 }));
        doubleTapAt({50, 50});
        EXPECT_EQ(taps, tapsNeeded);
        EXPECT_EQ(heard(), "");
    }
}

TEST_F(PointerTest, TheSecondOfTwoQuickTapsIsOnlyForWhatTookTheFirst) {
    int taps = 0;
    // showNext() takes one name at a time from the front; once the queue is empty, a tapped button
    // just goes.
    std::deque<std::string> names; // of the buttons, each of which makes room for the next when it is tapped
    const std::function<void()> showNext = [&] {
        if (!names.empty()) {
            XDisplayObject* button = &show("<button name='" + names.front() + "' width='100' height='100'/>");
            names.pop_front();
            // The pointer is captured by value, since the local variable is gone by the time of
            // the tap. The next button is shown before this one is disposed, so the spot is never
            // bare while names remain. Nothing may follow dispose().
            button->addXEventListener(XButton::PRESSED_EVENT, Listener::unowned([&, button] {
                                          ++taps;
                                          showNext();
                                          button->dispose(); // which may end this listener
                                      }));
        }
    };
    const auto tapsTakenBy = [&](std::deque<std::string> buttons) {
        names = std::move(buttons);
        showNext();
        doubleTapAt({50, 50});
        return std::exchange(taps, 0);
    };

    // The first tap brings up "map" in the same place, and the second is not counted for it,
    // because its name is not the one that was tapped.
    EXPECT_EQ(tapsTakenBy({"habitat", "map"}), 1);
    tapAt({50, 50});
    EXPECT_EQ(std::exchange(taps, 0), 1) << "A player who waits has seen the new button";
    note(root(), "clickOutside");
    EXPECT_EQ(tapsTakenBy({"close"}), 1);
    EXPECT_EQ(heard(), "") << "What lies behind must not be opened";
    // Here the new button has the name of the old one, so it counts as the same target and takes
    // the second tap too.
    EXPECT_EQ(tapsTakenBy({"more", "more"}), 2) << "A list may make its rows anew";
}

TEST_F(PointerTest, SteadyClicksCountAgainHalfASecondAfterTheOneThatDid) {
    // The first button is never disposed; the second is laid over it and gets the later clicks.
    show("<button name='first' width='100' height='100'/>")
        .addXEventListener(XButton::PRESSED_EVENT, Listener::unowned([this] {
                               note(show("<button name='second' width='100' height='100'/>"), "xButtonPressedEvent");
                           }));
    moveTo({50, 50});
    for (int click = 0; click < 8; ++click) { // at 0, 200, ... 1400 ms
        press();
        release();
        // Press and release take a frame each, so taking two frames off the pause keeps the clicks
        // exactly 200 ms apart.
        run(200 - 2 * FakeClock::FRAME_MS);
    }
    // The click at 0 ms opens the second button, and those at 200 and 400 ms are swallowed. The
    // five from 600 to 1400 ms count. If a swallowed click started the wait afresh, none of them
    // would.
    EXPECT_EQ(heard(),
              "xButtonPressedEvent xButtonPressedEvent xButtonPressedEvent xButtonPressedEvent "
              "xButtonPressedEvent ");
}

TEST_F(PointerTest, ATapInALongFrameIsNotForWhatTheLastOneHasUncovered) {
    note(show("<button name='behind' width='100' height='100'/>"), "xButtonPressedEvent");
    XDisplayObject& panel = show("<button name='panel' width='100' height='100'/>");
    panel.addXEventListener(XButton::PRESSED_EVENT, Listener::unowned([&panel] { panel.dispose(); }));
    // Time passes here without a frame, as when one frame takes very long. The click is handled
    // within the call, so its events can be read at once.
    const auto tapAfter = [this](std::uint32_t milliseconds) {
        clock.advance(milliseconds);
        input::click({25, 25});
        return heard();
    };
    // This tap closes the panel and uncovers the button behind it.
    tapAfter(0);
    // 600 ms is longer than the half second of the test above, yet no frame has shown the
    // uncovered button so far, so the tap is not for it. After frame() the same wait is enough.
    EXPECT_EQ(tapAfter(600), "");
    frame();
    EXPECT_EQ(tapAfter(600), "xButtonPressedEvent ");
}

TEST_F(PointerTest, AStrayPressIsNoTapButMayBeginADrag) {
    const auto closeQuickly = [this] {
        XDisplayObject& panel = show("<button width='100' height='100'/>");
        // Capturing the reference by reference refers to the panel itself, so the listener may run
        // after this lambda has returned.
        panel.addXEventListener(XButton::PRESSED_EVENT, Listener::unowned([&panel] { panel.dispose(); }));
        tapAt({50, 50});
        press();
    };
    note(root(), "clickOutside");
    closeQuickly();
    // The pointer is now 10 units from the press, which is too little for a drag. At 90 it is 40
    // units away, and the press is reported after all.
    moveTo({60, 50});
    EXPECT_EQ(heard(), "");
    moveTo({90, 50});
    EXPECT_EQ(heard(), "clickOutside ");
    release();

    XSlider& slider = show<XSlider>("<slider name='uiSlider' template='tSlider' width='400'/>");
    closeQuickly();
    EXPECT_EQ(slider.getValue(), 0);
    moveTo({200, 50});
    moveTo({300, 50});
    // The stray press left the value at 0, but the drag that grew from it moves the slider: 300 of
    // a width of 400 is 75 of 100.
    EXPECT_EQ(slider.getValue(), 75);
    release();
    EXPECT_EQ(heard(), "");
}

TEST_F(PointerTest, WhatStandsInTheSceneTakesTapsAndLeavesItDragsAndTheWheel) {
    XDisplayObject& layer = show(R"(<element template="tGroup" inScene="true">
        <button name="marker" width="200" height="100"/>
        <list name="waiting" y="200" width="200" height="100" listAlign="horizontal"/></element>)");
    XButton& marker = element<XButton>("marker");
    note(marker, "xButtonPressedEvent");
    for (const char* type : {"clickOutside", "touchZoomOutside"}) {
        note(root(), type);
    }
    tap(marker);
    EXPECT_EQ(heard(), "xButtonPressedEvent ");
    wheel(marker, 1);
    EXPECT_EQ(heard(), "touchZoomOutside ");
    // The pause of a second keeps the next gesture from being taken as a quick follow-up to the
    // last one.
    run(1000);
    // A slip of 40 units is still a tap on the marker, and one of 50 is a drag that goes to the
    // scene.
    drag(marker, {40, 0});
    EXPECT_EQ(heard(), "xButtonPressedEvent ") << "a finger may slip as far as on any button";
    run(1000);
    drag(marker, {50, 0});
    EXPECT_EQ(heard(), "clickOutside ");
    run(1000);
    moveTo({190, 50});
    press();
    // Only 30 units, less than the slip allowed above, but it crosses the right edge at 200. The
    // outside click comes at once, before the release.
    moveTo({220, 50});
    EXPECT_EQ(heard(), "clickOutside ") << "off the button, it is no tap any more";
    release();

    XList& waiting = element<XList>("waiting");
    // Three rows of 100 in a list 200 wide leave 100 to scroll, so the drag to the left has
    // somewhere to go.
    for (int row = 0; row < 3; ++row) {
        waiting.addContainer(make<XContainer>(nullptr, inlineLayout("<container width='100' height='100'/>")));
    }
    frame();
    drag(waiting.getContainerAt(1), {-100, 0});
    EXPECT_LT(waiting.offset(), 0);
    wheel(waiting.getContainerAt(1), 1);
    EXPECT_EQ(heard(), "") << "a list in the scene scrolls";
    layer.dispose();
}

TEST_F(PointerTest, AnExclusiveElementKeepsTheInputUntilItGoes) {
    XDisplayObject& greedy = show(R"(<element width="100" height="100"/>)");
    XDisplayObject& other = show(R"(<element x="200" width="100" height="100"/>)");
    root().setExclusiveElement(&greedy);
    hover(other);
    EXPECT_FALSE(other.isPointerOver());
    // Nobody clears the exclusive element by hand: its disposal has to free the input.
    greedy.dispose();
    hover(other);
    EXPECT_TRUE(other.isPointerOver());
}

TEST_F(PointerTest, LeavingResetsAPressedLookButNotASelectedOne) {
    XDisplayObject& box = show(R"(<element width="100" height="100"/>)");
    for (const auto& [before, after] : {std::pair{"pressed", "normal"}, {"selected", "selected"}}) {
        hover(box);
        // The state is set after the hover, so that leaving the box is the only thing left that
        // can change it.
        box.setState(before);
        moveTo({500, 500});
        EXPECT_EQ(box.state(), after);
    }
    hover(box);
    // The result is kept so that the box still exists when it is asked about the pointer below.
    const auto detached = root().removeChild(&box);
    EXPECT_FALSE(box.isPointerOver());
}

TEST_F(PointerTest, ADragEndsInOneDropAndGivesTheCursorBack) {
    XDisplayObject& token = show(R"(<element name="token" width="100" height="100" drag="true"/>)");
    XDisplayObject& bin = show(R"(<element name="bin" x="400" width="100" height="100"/>)");
    std::string drops;
    root().addXEventListener(XDisplayObject::DROP_EVENT, Listener::unowned([&](XDropEvent& event) {
                                 // The drop target is null when the token is let go over nothing,
                                 // and the entry then ends in a bare ">".
                                 drops += event.drag->name() + ">" + (event.drop ? event.drop->name() : "") + " ";
                             }));
    dragOnto(token, bin);
    drag(token, {0, 600});
    EXPECT_EQ(drops, "token>bin token> ");

    hover(token);
    EXPECT_EQ(gpu().window().cursor(), "dragAvailable");
    press();
    EXPECT_EQ(gpu().window().cursor(), "drag");
    // Disposing the token in the middle of a drag ends the drag without a drop, so the cursor
    // changes and the release below adds nothing to drops.
    token.dispose();
    EXPECT_NE(gpu().window().cursor(), "drag");
    release();
    EXPECT_EQ(drops, "token>bin token> ");
}

TEST_F(PointerTest, ASlideStartsPastTheThresholdAndFollowsThePointerAnywhere) {
    XDisplayObject& pad = show(R"(<element width="200" height="200" slide="true"/>)");
    std::vector<int> steps;
    pad.addXEventListener(XSlideEvent::SLIDE_EVENT,
                          Listener::unowned([&](XSlideEvent& event) { steps.push_back(event.deltaX); }));
    note(pad, "slideFinishedXDisplayObject");
    moveTo({100, 100});
    press();
    // After 30 units, at 130, there is no step yet; the slide starts between there and 137.6. The
    // last position is far outside the pad, which is 200 wide.
    for (const double x : {110.0, 120.0, 130.0, 137.6, 537.9}) {
        moveTo({x, 100});
    }
    release();
    moveTo({100, 100});
    // Steps are whole units with the sign turned against the pointer: 130 to 137.6 gives -7, and
    // 137.6 to 537.9 gives -400. The move after the release adds none.
    EXPECT_EQ(steps, (std::vector{-7, -400}));
    EXPECT_EQ(heard(), "slideFinishedXDisplayObject ");
}

} // namespace
} // namespace quellan::test
