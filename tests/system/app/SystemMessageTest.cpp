/*
 * Shows two messages in a row and checks that the second takes the place of the first, with markup
 * stripped from its title and the entity decoded. Hiding the message takes the overlay off the
 * window again.
 */
#include "system/app/SystemMessage.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <utility>

#include "platform/window/HeadlessWindow.h"
#include "system/app/Stage.h"
#include "system/app/display/StageContainer.h"

namespace quellan::test {
namespace {

TEST(SystemMessage, IsOneBoxThatStaysCentred) {
    Stage& stage = Stage::instance();
    auto& window = static_cast<platform::HeadlessWindow&>(stage.window());
    SystemMessage::hide();
    SystemMessage::show("First", "text");
    SystemMessage::show("<b>Fire &amp; ice</b>", "1 < 2", platform::Picture::filled(700, 400, 0xFFFFFFFF));
    EXPECT_EQ(stage.layer().children().size(), 1U);
    EXPECT_EQ(SystemMessage::shownTitle(), "Fire & ice");

    window.resize(900, 600);
    stage.beginFrame();
    const platform::Overlay* overlay = window.overlay();
    ASSERT_NE(overlay, nullptr);
    // The picture of 700 by 400 is centred in the new size: (900 - 700) / 2 = 100 and (600 - 400)
    // / 2 = 100.
    EXPECT_EQ(std::pair(overlay->x, overlay->y), std::pair(100, 100));
    EXPECT_GT(std::ranges::count(overlay->pixels, 0x64), 100) << "the texts are painted";

    SystemMessage::hide();
    EXPECT_EQ(window.overlay(), nullptr);
}

} // namespace
} // namespace quellan::test
