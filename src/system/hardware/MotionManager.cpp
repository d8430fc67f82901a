/*
 * Listens to the stage's sensor events and blends each reading into a stored value per axis, which
 * the getters return. Nothing is updated until `init` has registered the two listeners.
 */
#include "system/hardware/MotionManager.h"

#include <cstddef>

#include "system/app/Stage.h"
#include "system/math/MathUtil.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

/// The share that a new measurement has in the smoothed value.
constexpr double ACCELERATION_WEIGHT = 0.3;
constexpr double ATTITUDE_WEIGHT = 0.5;

} // namespace

void MotionManager::init() {
    registerXEventListener(Stage::instance(), Stage::ACCELERATION, &MotionManager::onAcceleration);
    registerXEventListener(Stage::instance(), Stage::ATTITUDE, &MotionManager::onAttitude);
}

void MotionManager::onAcceleration(StageEvent& event) {
    for (std::size_t axis = 0; axis < mAcceleration.size(); ++axis) {
        // From 0, two readings of 1 give 0.3 and then 0.51.
        mAcceleration[axis] = Utils::fLerp(mAcceleration[axis], event.input().axes[axis], ACCELERATION_WEIGHT);
    }
}

void MotionManager::onAttitude(StageEvent& event) {
    for (std::size_t axis = 0; axis < mAttitude.size(); ++axis) {
        // Converted before blending, because the stored value is already in degrees.
        const double degrees = MathUtil::DEG(event.input().axes[axis]);
        mAttitude[axis] = Utils::fLerp(mAttitude[axis], degrees, ATTITUDE_WEIGHT);
    }
}

} // namespace quellan
