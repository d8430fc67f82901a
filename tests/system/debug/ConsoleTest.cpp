/*
 * Checks the console's two outputs: the lines that log and messure leave in the trace, and the
 * overlay that counts frames, faces and draw calls. A fake clock makes the measured times exact.
 */
#include "system/debug/Console.h"

#include <gtest/gtest.h>

#include <string>

#include "harness/FakeClock.h"
#include "system/app/Stage.h"
#include "system/debug/ConsoleOverlay.h"
#include "system/debug/ConsoleTrace.h"

namespace quellan::test {
namespace {

TEST(Console, KeepsTheLastLinesOfEnabledTagsInTheirColours) {
    FakeClock clock;
    Console::setTagHexColor("NET", "FFFF00");
    Console::trace().enableTag("CHAT", false);
    // Nine NET lines and the two time lines below make eleven, one more than the ten that are
    // kept, so "[NET] 0" falls out. The disabled tag takes up no room.
    for (int i = 0; i < 9; ++i) {
        Console::log(std::to_string(i), "NET");
        Console::log("dropped", "CHAT");
    }
    Console::messure("first");
    clock.advance(250);
    Console::messure("second");

    const auto& lines = Console::trace().lines();
    ASSERT_EQ(lines.size(), 10U);
    EXPECT_EQ(lines.front().text, "[NET] 1");
    EXPECT_EQ(lines.front().color, 0xFFFF00U);
    EXPECT_EQ(lines.back().text, "[Time] second 250ms");
    EXPECT_EQ(lines.back().color, 0xFFFFFFU);
}

TEST(Console, TheOverlayCountsOneFrameAndIsSeenOnlyWhenAttached) {
    FakeClock clock;
    Stage& stage = Stage::instance();
    Console::init();
    Console::addExtraInfo(7, "chunks");
    for (int frame = 0; frame < 10; ++frame) {
        Console::add3DStats(2);
        // Both calls add up to 12 faces and 1 + 2 = 3 draw calls. Without a reset between frames
        // the ten rounds would pile up to 120 and 30.
        Console::add3DStats(10, 2);
        clock.advance(16);
        stage.beginFrame();
    }
    const std::string text = Console::getContainer().counterText();
    // Frames of 16 ms make 62.5 per second, so either neighbour is accepted.
    EXPECT_TRUE(text.starts_with("62FPS\n") || text.starts_with("63FPS\n")) << text;
    EXPECT_TRUE(text.ends_with("KB\n12 faces\n3 drawcalls\n7 chunks")) << text;

    // Counting works before the overlay is attached, and nothing is on screen until init is given
    // a layer.
    EXPECT_EQ(stage.window().overlay(), nullptr);
    Console::init(&stage.layer());
    const platform::Overlay* overlay = stage.window().overlay();
    ASSERT_NE(overlay, nullptr);
    EXPECT_EQ(overlay->y + overlay->height, stage.height() - 8);
}

} // namespace
} // namespace quellan::test
