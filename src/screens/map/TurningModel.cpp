/*
 * Turns a model in a render hook, driven by the clock from set-up on. The angle belongs to this
 * object and not to the model.
 */
#include "screens/map/TurningModel.h"

#include <memory>
#include <utility>

#include "system/UI/XRendererHook.h"
#include "system/clock/ClockManager.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/math/PerspectiveCamera.h"

namespace quellan {

namespace {

// A full turn takes 36 seconds.
constexpr double DEGREES_PER_SECOND = 10;

} // namespace

TurningModel::TurningModel(XRendererHook* hook) : mHook(hook) {}

void TurningModel::setUp() {
    const auto camera = std::make_shared<PerspectiveCamera>();
    camera->lookAt(V3D{0, 0, 0}, V3D{1, 1, 1});
    mHook->setCamera(camera);
    ClockManager::instance().addClockObject(this);
}

void TurningModel::show(Ref<Mesh3D> model) {
    kill(mModel);
    mModel = registerObject(std::move(model));
    mHook->setExtraRenderer(mModel);
}

void TurningModel::update() {
    mDegrees += DEGREES_PER_SECOND * ClockManager::instance().delta();
    if (mModel) {
        // The angle is a running total, so the orientation is reset first; otherwise earlier turns
        // would add up.
        mModel->base().identityOrientation();
        mModel->base().rotateUp(mDegrees);
    }
}

} // namespace quellan
