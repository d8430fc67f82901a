#pragma once

#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

#include <array>

namespace quellan {

class StageEvent;

/// The device's acceleration and attitude, smoothed. On a machine without the sensors everything stays 0.
class MotionManager final : public BaseObject, public Singleton<MotionManager> {
public:
    void init();

    /// In units of gravity.
    double accX() const { return mAcceleration[0]; }
    double accY() const { return mAcceleration[1]; }
    double accZ() const { return mAcceleration[2]; }

    /// In degrees.
    double azimuth() const { return mAttitude[0]; }
    double pitch() const { return mAttitude[1]; }
    double roll() const { return mAttitude[2]; }

private:
    void onAcceleration(StageEvent& event);
    void onAttitude(StageEvent& event);

    std::array<double, 3> mAcceleration{};
    std::array<double, 3> mAttitude{};
};

} // namespace quellan
