/*
 * Feeds real mouse and key input from xdotool to a desktop window and checks what comes out at the
 * stage, the input manager and a text field. The fixture opens the window, focuses it and tears
 * the objects down again. The tests send a command line through leadsTo, which then pumps frames
 * until the expected state shows up.
 */
#include "platform/window/DesktopWindow.h"

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <memory>
#include <string_view>
#include <utility>

#include "harness/EventCounter.h"
#include "harness/FakeClock.h"
#include "harness/Printers.h"
#include "harness/VirtualDisplay.h"
#include "system/app/Stage.h"
#include "system/input/InputManager.h"
#include "system/input/StageTextWrapper.h"

namespace quellan::test {
namespace {

/// A real window that fills an X server's screen, and takes real input.
class DesktopWindowTest : public testing::Test {
protected:
    DesktopWindowTest() {
        stage.attach(std::make_shared<platform::DesktopWindow>("Quellan", 1280, 720));
        input.init();
        // Lets the input manager's count of mouse echo frames pass in fake time before a test
        // sends its first real input.
        clock.run(InputManager::FRAMES_OF_MOUSE_ECHO * FakeClock::FRAME_MS);
        EXPECT_TRUE(display.xdotool("search --sync --name Quellan windowfocus --sync"));
    }

    /// The window has to close before its display does.
    ~DesktopWindowTest() override { shutDownObjects(); }

    // The deadline is measured in real time, because the fake clock stands still while this loop
    // waits for the X server. The condition is asked once more at the end, so input that arrives
    // with the last frame still counts.
    bool leadsTo(std::string_view xdotoolArguments, const std::function<bool()>& condition) {
        EXPECT_TRUE(display.xdotool(xdotoolArguments));
        const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!condition() && std::chrono::steady_clock::now() < deadline) {
            stage.window().sleep(5);
            stage.beginFrame();
            stage.window().finishFrame();
        }
        return condition();
    }

    // Members are built before the constructor's body runs, so the display is there when the
    // window opens. They are destroyed after the destructor's body, which has closed the window by
    // then.
    VirtualDisplay display;
    FakeClock clock;
    Stage& stage = Stage::instance();
    InputManager& input = InputManager::instance();
};

TEST_F(DesktopWindowTest, TakesTheMouseAndTheKeys) {
    // The pointer travels 30 to the right and 10 down while the button is held, and the delta adds
    // both: 30 + 10 = 40.
    EXPECT_TRUE(
        leadsTo("mousemove 100 200 mousedown 1 mousemove 130 210", [&] { return input.getAsoluteDelta() == 40; }));
    EXPECT_EQ(input.touchPosition(), (Point{130, 210}));
    EXPECT_TRUE(leadsTo("mouseup 1 mousedown 3", [&] { return !input.isTouchDown() && input.isRightMouseDown(); }));

    double zoom = 0;
    input.listenTo(InputEvent::ZOOM_EVENT, Listener::unowned([&](InputEvent& event) { zoom += event.deltaZoom(); }));
    EXPECT_TRUE(leadsTo("mouseup 3 click 4", [&] { return zoom == 3; }));

    for (const auto& [name, code] : {std::pair{"Left", 37U}, {"comma", 188U}, {"q", 81U}, {"Menu", 16777234U}}) {
        EXPECT_TRUE(leadsTo(fmt::format("keydown {}", name), [&, code = code] { return input.isKeyDown(code); }))
            << name;
        EXPECT_TRUE(leadsTo(fmt::format("keyup {}", name), [&] { return !input.isAnyKeyDown(); }));
    }
}

TEST_F(DesktopWindowTest, TypesIntoAFieldAndUsesTheClipboard) {
    const auto field = make<StageTextWrapper>("", Rectangle{100, 100, 300, 40});
    field->focus();
    EXPECT_TRUE(leadsTo("type 'Red rock!'", [&] { return field->text() == "Red rock!"; })) << field->text();
    // BackSpace takes the exclamation mark off, and End drops the selection, so that the paste
    // appends a second "Red rock" instead of replacing the first.
    EXPECT_TRUE(leadsTo("key BackSpace ctrl+a ctrl+c End ctrl+v", [&] { return field->text() == "Red rockRed rock"; }))
        << field->text();
}

TEST_F(DesktopWindowTest, WhatIsTypedInTheFrameOfAClickIsForTheFieldThatItOpens) {
    const auto field = make<StageTextWrapper>("", Rectangle{100, 100, 300, 40});
    input.addXEventListener(InputEvent::TOUCH_FINISHED_EVENT, Listener::unowned([&] { field->focus(); }));
    // The whole command is sent before leadsTo begins a frame. The x comes before the click and
    // must reach no field, while the text after the click belongs to the field that the click
    // focuses. Waiting for the first text and then comparing all of it shows that none of it lags
    // behind.
    EXPECT_TRUE(leadsTo("mousemove 900 600 key x click 1 type 'Red rock'", [&] { return !field->text().empty(); }));
    EXPECT_EQ(field->text(), "Red rock");
}

TEST_F(DesktopWindowTest, TwoSlowClicksInALongFrameAreNoDoubleClick) {
    const EventCounter clicks(input, InputEvent::TOUCH_FINISHED_EVENT);
    const EventCounter doubleClicks(input, InputEvent::DOUBLE_TOUCH_EVENT);
    // Both clicks are handled after one jump of 1000 ms in fake time, so that clock cannot tell
    // them apart. Their real distance of 0.4 seconds has to keep them from counting as a double
    // click.
    stage.beginFrame();
    clock.advance(1000);
    EXPECT_TRUE(leadsTo("mousemove 900 600 click 1 sleep 0.4 click 1", [&] { return clicks.count() == 2; }));
    EXPECT_EQ(doubleClicks.count(), 0);
}

TEST_F(DesktopWindowTest, ReportsItsSizeAndBeingHidden) {
    const EventCounter deactivations(stage, Stage::DEACTIVATE);
    const EventCounter activations(stage, Stage::ACTIVATE);
    EXPECT_TRUE(leadsTo("search --name Quellan windowsize 800 600",
                        [&] { return stage.width() == 800 && stage.height() == 600; }));
    // A change of size must not pass for hiding or showing the window.
    EXPECT_EQ(deactivations.count() + activations.count(), 0);
    EXPECT_TRUE(leadsTo("search --name Quellan windowunmap", [&] { return deactivations.count() == 1; }));
    EXPECT_TRUE(leadsTo("search --name Quellan windowmap", [&] { return activations.count() == 1; }));
}

} // namespace
} // namespace quellan::test
