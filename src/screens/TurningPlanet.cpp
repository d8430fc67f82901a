#include "screens/TurningPlanet.h"

#include <memory>

#include "system/UI/XRendererHook.h"
#include "system/clock/ClockManager.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/load/LoadingManager.h"
#include "system/math/PerspectiveCamera.h"

namespace quellan {

namespace {

constexpr double DEGREES_PER_SECOND = 10;
constexpr double LEAN_BACK = -20;
constexpr double LEAN_ASIDE = -10;
constexpr int ANISOTROPY = 3;

} // namespace

TurningPlanet::TurningPlanet(XRendererHook& hook) : mHook(&hook) {}

void TurningPlanet::setUp() {
    mMesh = registerObject(make<Mesh3D>(LoadingManager::instance().getMeshData("mesh/vesk.3do")));
    const auto camera = std::make_shared<PerspectiveCamera>();
    camera->lookAt({0, 0, 0}, {1, 1, 1});
    mHook->setExtraRenderer(mMesh);
    mHook->setCamera(camera);
}

void TurningPlanet::tilt() {
    for (const char* path : {"mesh/texture/vesk.atf", "mesh/normal/vesk_normal.atf"}) {
        LoadingManager::instance().getTexture(path)->setAnisotropic(ANISOTROPY);
    }
    mMesh->base().rotateRi(LEAN_BACK);
    mMesh->base().rotateFw(LEAN_ASIDE);
}

void TurningPlanet::turn() {
    mMesh->base().rotateUp(DEGREES_PER_SECOND * ClockManager::instance().delta());
    mMesh->base().repair();
}

} // namespace quellan
