/*
 * Checks where the camera controller puts its camera, by setting targets and then running single
 * updates of a chosen frame length. A step of 0 ms shows what is applied at once, 100 ms shows a
 * value halfway along its easing, and 1000 ms shows it arrived.
 */
#include "game/controller/CameraController.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <memory>

#include "game/profile/ProfileManager.h"
#include "harness/FakeClock.h"
#include "harness/MathMatchers.h"
#include "system/browsergame/LocalSettings.h"
#include "system/clock/ClockManager.h"
#include "system/math/PerspectiveCamera.h"

namespace quellan::test {
namespace {

class CameraRig : public testing::Test {
protected:
    CameraRig() {
        // The gyro setting lifts the camera, so it is off unless a test turns it on.
        ProfileManager::instance().setLocalSetting(LocalSettings::MOBILE_GYRO, false);
        ClockManager::instance();
    }

    /// One update, in a run of frames of this length.
    void step(std::uint32_t milliseconds) {
        clock.frame(milliseconds);
        clock.frame(milliseconds);
        rig->update();
    }

    FakeClock clock;
    Ref<CameraController> rig = make<CameraController>(0, 0, 0, 45, std::make_shared<PerspectiveCamera>());
};

TEST_F(CameraRig, StandsBackFromItsTargetAndRisesWithTheTilt) {
    rig->setMaxDistance(70);
    rig->zoomToMax(true);
    rig->setViewFactor(0.6);
    rig->setTarget({0, 35, 0}, true);
    step(0);
    // The camera stands 35 behind the target and rises by 0.6 of that, so its height is 35 + 21 =
    // 56.
    EXPECT_TRUE(isNear(rig->camera()->pos, {0, 56, -35}));
    EXPECT_TRUE(isNear(rig->camera()->fw, V3D{0, -21, 35}.normalized()));
    EXPECT_TRUE(isNear(rig->camFw(), rig->camera()->fw));
    EXPECT_DOUBLE_EQ(rig->camera()->far(), 700);

    ProfileManager::instance().setLocalSetting(LocalSettings::MOBILE_GYRO, true);
    step(0);
    EXPECT_TRUE(isNear(rig->cameraPosition(), {0, 56 + 0.15 * 35, -35}));
}

TEST_F(CameraRig, EasesTowardAClampedDistanceAndAFollowedPosition) {
    const auto followed = std::make_shared<V3D>(V3D{10, 0, 0});
    rig->setFollow(followed);
    rig->setDistance(40);
    rig->moveAbsolut({0, 0, 99});
    step(100);
    // Halfway in x from 0 to 10 is 5. The distance eases from 17 towards a limit of 30, not 40,
    // and so reaches 23.5. The followed position wins over moveAbsolut, or z would show the 99.
    EXPECT_TRUE(isNear(rig->cameraPosition(), {5, 23.5, -23.5}));

    followed->x = 20;
    rig->setDistance(5);
    step(1000);
    EXPECT_TRUE(isNear(rig->cameraPosition(), {20, 10, -10}));
}

TEST_F(CameraRig, EasesSmallTurnsButNeverThroughTheOppositeHeading) {
    rig->rotateUp(30);
    EXPECT_TRUE(isNear(rig->smoothTargetBase().fw, CameraController::HOME_HEADING));
    rig->rotateUp(150);
    // Both turns add up to 180 degrees, where the smoothed heading jumps to its goal instead of
    // easing.
    EXPECT_TRUE(isNear(rig->smoothTargetBase().fw, V3D::Z_AXIS));

    // The compass writes the heading without turning. At ten frames a second the blend falls on the null vector.
    rig->smoothTargetBase().fw = V3D::Z_AXIS;
    rig->targetBase().fw = CameraController::HOME_HEADING;
    step(100);
    EXPECT_TRUE(isNear(rig->cameraPosition(), {0, 17, -17}));
}

} // namespace
} // namespace quellan::test
