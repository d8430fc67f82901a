#pragma once

#include <memory>
#include <utility>

#include "system/basic/BaseObject.h"
#include "system/clock/IClockObject.h"
#include "system/math/Camera3D.h"

namespace quellan {

/// The orbit rig of a 3D scene. It holds where the camera is to look, from which side and from how far, and eases the
/// camera there. It is not on the clock: whoever shows the scene updates it.
///
/// The distance is the eye's height, give or take the view factor, rather than the length of the line of sight.
class CameraController : public BaseObject, public IClockObject {
public:
    /// The target frame's forward vector at the start: the eye stands south of its target.
    static constexpr V3D HOME_HEADING = V3D::INV_Z_AXIS;

    CameraController(double x, double y, double z, double pitch, std::shared_ptr<Camera3D> camera);

    /// One step of easing; then the camera is placed.
    void update() override;

    const std::shared_ptr<Camera3D>& camera() const { return mCamera; }

    /// New limits leave the distance as it is until it is set again.
    double defaultDistance() const { return mDefaultDistance; }
    void setDefaultDistance(double distance) { mDefaultDistance = distance; }
    double minDistance() const { return mMinDistance; }
    void setMinDistance(double distance) { mMinDistance = distance; }
    double maxDistance() const { return mMaxDistance; }
    void setMaxDistance(double distance) { mMaxDistance = distance; }

    /// The wanted distance, which the camera may not have reached yet. It is kept within the limits.
    double distance() const { return mHeight; }
    void setDistance(double distance);
    void setInstantDistance(double distance) { zoomTo(distance, true); }
    /// How far the camera has come on its way there.
    double smoothDistance() const { return mHeightSmooth; }
    void zoomToMax(bool instant = false) { zoomTo(mMaxDistance, instant); }
    void zoomToMin(bool instant = false) { zoomTo(mMinDistance, instant); }
    void zoomToDefault(bool instant = false) { zoomTo(mDefaultDistance, instant); }

    /// The point to look at.
    const V3D& target() const { return mTargetBase.pos; }
    const V3D& pos() const { return target(); }
    void setPos(const V3D& position) { mTargetBase.pos = position; }
    /// An instant jump takes the target's heading along.
    virtual void setTarget(const V3D& position, bool instant = false);
    void moveAbsolut(const V3D& offset) { mTargetBase.moveAbsolute(offset); }
    /// While it is set, every update makes this position the target.
    const std::shared_ptr<const V3D>& follow() const { return mFollow; }
    void setFollow(std::shared_ptr<const V3D> position) { mFollow = std::move(position); }
    void rotateUp(double degrees);

    /// Only stored.
    void setPitch(double degrees) { mPitch = degrees; }
    /// The eye's rise above the target for each unit that it stands back from it.
    double viewFactor() const { return mViewFactor; }
    void setViewFactor(double factor) { mViewFactor = factor; }

    const V3D& cameraPosition() const { return mEyeBase.pos; }
    const V3D& getCameraPosition() const { return cameraPosition(); }
    const V3D& camFw() const { return mEyeBase.fw; }
    const V3D& camUp() const { return mEyeBase.up; }

    /// The live frames, which may be written. The forward vector of the first two points from the target to the eye.
    Base3D& targetBase() { return mTargetBase; }
    Base3D& smoothTargetBase() { return mSmoothBase; }
    Base3D& eyeBase() { return mEyeBase; }

protected:
    void setUp() override;

private:
    void zoomTo(double distance, bool instant);
    void ease(double fraction);
    void placeCamera();

    std::shared_ptr<const V3D> mFollow;
    double mDefaultDistance = 17;
    double mMinDistance = 10;
    double mMaxDistance = 30;
    std::shared_ptr<Camera3D> mCamera;
    double mHeight = mDefaultDistance;
    double mHeightSmooth = mDefaultDistance;
    double mViewFactor = 1;
    double mPitch;
    Base3D mEyeBase;
    Base3D mTargetBase;
    Base3D mSmoothBase;
};

} // namespace quellan
