/*
 * Sets up invented devices and checks what Device and MotionManager make of them. standOn() hands
 * the facts to the stage's window and starts Device afresh, so that one case does not leak into
 * the next. The motion test instead sends sensor events through the stage and reads the smoothed
 * values.
 */
#include "system/hardware/Device.h"

#include <gtest/gtest.h>

#include <numbers>
#include <optional>
#include <string>
#include <utility>

#include "harness/FakeClock.h"
#include "platform/window/HeadlessWindow.h"
#include "system/app/Stage.h"
#include "system/hardware/MotionManager.h"

namespace quellan::test {
namespace {

// The order matters: the old objects go first, then the facts enter the window of the current
// stage, and init() comes last because it works from them.
void standOn(const platform::DeviceFacts& facts) {
    shutDownObjects();
    Stage::instance().window().device() = facts;
    Device::init();
}

platform::DeviceFacts android(std::optional<std::string> properties) {
    return {.manufacturer = "Android Linux", .buildProperties = std::move(properties)};
}

TEST(Device, IsNamedByItsModel) {
    // The first of two model lines wins and a trailing carriage return is ignored. Known models
    // are matched with regard to case, so gt-i9505 comes back as it stands.
    const std::pair<platform::DeviceFacts, std::string> cases[] = {
        {{}, "unknown IOS"},
        {{.os = "iPhone OS 8.1 iPhone7,2"}, "IPhone6"},
        {{.os = "iPhone OS 7 iPad2,5"}, "older IPad"},
        {android("a=b\nro.product.model=GT-I9505\r\nro.product.model=AFTB"), "Samsung Galaxy S4"},
        {android("ro.product.model=gt-i9505"), "gt-i9505"},
        {android("ro.build.version.sdk=19"), "unknown android"},
        {android(std::nullopt), "unknown android"},
    };
    for (const auto& [facts, name] : cases) {
        standOn(facts);
        EXPECT_EQ(Device::getDevice(), name);
        EXPECT_EQ(Device::isLowProfile(), name == "older IPad");
    }
}

TEST(Device, APhoneIsSmallerThanSevenInches) {
    // The diagonal of 2240 x 1680 is 2800 pixels. At 400 dpi that is exactly 7 inches and no
    // phone, at 401 just under 7. An unknown dpi of 0 does not count as a phone either.
    for (const auto& [dpi, phone] : {std::pair{264.0, false}, {400, false}, {401, true}, {0, false}}) {
        standOn({.screenDpi = dpi, .screenWidth = 2240, .screenHeight = 1680});
        EXPECT_EQ(Device::isSmartPhone(), phone) << dpi;
    }
}

TEST(Device, AKindleFollowsOnlyLandscapeOrientations) {
    FakeClock clock;
    standOn(android("ro.product.model=KFTHWI"));
    auto& window = static_cast<platform::HeadlessWindow&>(Stage::instance().window());
    for (const auto held :
         {platform::Orientation::RotatedLeft, platform::Orientation::RotatedRight, platform::Orientation::UpsideDown}) {
        window.device().orientation = held;
        clock.frame(501);
    }
    // The last position held was UpsideDown, which is ignored, so the window stays as the one
    // before left it.
    EXPECT_EQ(window.orientation(), platform::Orientation::RotatedRight);
}

TEST(Motion, IsSmoothed) {
    MotionManager& motion = MotionManager::instance();
    motion.init();
    for (int i = 0; i < 2; ++i) {
        Stage::instance().dispatchInput({.kind = platform::WindowEvent::Kind::Acceleration, .axes = {0, 1, 0}});
        Stage::instance().dispatchInput(
            {.kind = platform::WindowEvent::Kind::Attitude, .axes = {std::numbers::pi / 2}});
    }
    // From 0, a step of 0.3 of the way to 1 gives 0.3, and a second one 0.51. The azimuth goes
    // half the way to 90 degrees each time: 45, then 67.5.
    EXPECT_DOUBLE_EQ(motion.accY(), 0.51);
    EXPECT_DOUBLE_EQ(motion.azimuth(), 67.5);
}

} // namespace
} // namespace quellan::test
