#include "game/controller/CameraController.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "game/profile/ProfileManager.h"
#include "system/browsergame/LocalSettings.h"
#include "system/clock/ClockManager.h"
#include "system/hardware/MotionManager.h"

namespace quellan {
namespace {

/// The share of the remaining way that is covered per second.
constexpr double EASING_RATE = 5;
/// From this close the camera goes the rest of the way at once. It would never get there otherwise.
constexpr double ARRIVED = 0.001;
constexpr double FAR_PLANE_PER_DISTANCE = 6;
/// The accelerometer's y at which the device's tilt leaves the eye alone.
constexpr double NEUTRAL_TILT = 0.5;
constexpr double RISE_PER_TILT = 0.3;

/// How much the device's tilt raises the eye, for each unit that the eye stands back.
double tiltRise() {
    if (!ProfileManager::instance().getLocalSetting(LocalSettings::MOBILE_GYRO, true).truthy()) {
        return 0;
    }
    return (NEUTRAL_TILT - MotionManager::instance().accY()) * RISE_PER_TILT;
}

} // namespace

CameraController::CameraController(double x, double y, double z, double pitch, std::shared_ptr<Camera3D> camera)
    : mCamera(std::move(camera)),
      mPitch(pitch),
      mTargetBase{.fw = HOME_HEADING, .pos = {x, y, z}},
      mSmoothBase(mTargetBase) {}

void CameraController::setUp() {
    BaseObject::setUp();
    update();
}

void CameraController::setDistance(double distance) {
    // An owner that moves both limits passes through a minimum above the maximum, which std::clamp does not allow.
    mHeight = distance < mMinDistance ? mMinDistance : std::min(mMaxDistance, distance);
}

void CameraController::zoomTo(double distance, bool instant) {
    setDistance(distance);
    if (instant) {
        mHeightSmooth = mHeight;
    }
}

void CameraController::setTarget(const V3D& position, bool instant) {
    setPos(position);
    if (instant) {
        mSmoothBase = mTargetBase;
    }
}

void CameraController::rotateUp(double degrees) {
    mTargetBase.rotateUp(degrees);
    // Blending two opposed headings would pass through a vector of no length.
    if (dot(mTargetBase.fw, mSmoothBase.fw) < 0) {
        mSmoothBase.fw = mTargetBase.fw;
        mSmoothBase.ri = mTargetBase.ri;
        mSmoothBase.repair();
    }
}

void CameraController::update() {
    if (mFollow) {
        setTarget(*mFollow);
    }
    ease(std::clamp(EASING_RATE * ClockManager::instance().delta(), 0.0, 1.0));
    placeCamera();
}

void CameraController::ease(double fraction) {
    mHeightSmooth = mHeightSmooth * (1 - fraction) + mHeight * fraction;
    if (std::abs(mHeight - mHeightSmooth) < ARRIVED) {
        mHeightSmooth = mHeight;
    }
    for (V3D Base3D::*vector : {&Base3D::pos, &Base3D::fw, &Base3D::up, &Base3D::ri}) {
        mSmoothBase.*vector = lerp(mSmoothBase.*vector, mTargetBase.*vector, fraction);
    }
    // Half way to the opposite heading there is no direction, and a NaN would stay for good.
    if (mSmoothBase.fw.sqrLength() == 0) {
        mSmoothBase.fw = mTargetBase.fw;
    }
    mSmoothBase.repair();
}

void CameraController::placeCamera() {
    const V3D& focus = mSmoothBase.pos;
    const double reach = mHeightSmooth - focus.y;
    V3D& eye = mEyeBase.pos;
    eye = focus + mSmoothBase.up * (reach * mViewFactor) + mSmoothBase.fw * reach;
    eye.y += tiltRise() * reach;
    mCamera->lookAt(focus, eye);
    mCamera->setFar(FAR_PLANE_PER_DISTANCE * mHeightSmooth / mViewFactor);

    mEyeBase.fw = focus - eye;
    mEyeBase.up = V3D::Y_AXIS;
    mEyeBase.repair();
}

} // namespace quellan
