#pragma once

#include <memory>
#include <utility>

#include "screens/VeskScreen.h"

namespace quellan {

class Camera3D;

/// A game screen that is centred on a point of the 3D world, and hidden until it has one.
class Marker : public VeskScreen {
public:
    explicit Marker(ScreenTraits traits = {.singleton = false}) : VeskScreen(traits) {}

    /// The marker follows the point when it moves.
    void setTarget(std::shared_ptr<const V3D> point) { mTarget = std::move(point); }
    /// Without a camera, the view-projection in force is used.
    void setCamera(std::shared_ptr<Camera3D> camera) { mCamera = std::move(camera); }
    /// In world units above the target.
    void setOffsetY(double offset) { mOffsetY = offset; }

    /// The depth at which the marker has scale 1; NaN while it does not scale with distance.
    double perspectiveScale() const { return mPerspectiveScale; }
    void setPerspectiveScale(double depth);
    double perspectiveMinScale() const { return mPerspectiveMinScale; }
    double perspectiveMaxScale() const { return mPerspectiveMaxScale; }
    void setPerspectiveMinScale(double scale) { mPerspectiveMinScale = scale; }
    void setPerspectiveMaxScale(double scale) { mPerspectiveMaxScale = scale; }
    /// Hides the marker unless a box of this half size around its target is in view: beside the camera it would be
    /// huge, and reach into the picture.
    void setVisibleReach(double reach) { mVisibleReach = reach; }

    /// Where the target was seen last, in fractions of the canvas from its top left.
    Point screenPosition() const { return mScreenPosition; }

    void update() override;

protected:
    std::shared_ptr<const V3D> mTarget;
    std::shared_ptr<Camera3D> mCamera;

private:
    bool inView() const;
    void followTarget();

    double mOffsetY = 0;
    double mPerspectiveScale = UNSET;
    double mPerspectiveMinScale = 0.1;
    double mPerspectiveMaxScale = 2;
    double mVisibleReach = UNSET;
    Point mScreenPosition;
};

} // namespace quellan
