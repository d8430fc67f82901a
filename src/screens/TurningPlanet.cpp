/*
 * Gives the hook a mesh and a camera once, and from then on only rewrites the mesh's orientation
 * on each clock update. The angle is worked out from the timer and not added up, so a new globe
 * takes over where the last one stood.
 */
#include "screens/TurningPlanet.h"

#include <cmath>
#include <memory>

#include "system/UI/XRendererHook.h"
#include "system/clock/ClockManager.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/gfx/mesh/MeshData.h"
#include "system/gfx/texture/Texture2D.h"
#include "system/load/LoadingManager.h"
#include "system/math/PerspectiveCamera.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr double DEGREES_PER_SECOND = 10;
constexpr double LEAN_BACK = -20;
constexpr double LEAN_ASIDE = -10;
constexpr int ANISOTROPY = 3;

} // namespace

TurningPlanet::TurningPlanet(XRendererHook& hook, bool tilted) : mHook(&hook), mTilted(tilted) {}

void TurningPlanet::setUp() {
    mMesh = registerObject(make<Mesh3D>(LoadingManager::instance().getMeshData("mesh/vesk.3do")));
    const auto camera = std::make_shared<PerspectiveCamera>();
    camera->lookAt({0, 0, 0}, {1, 1, 1});
    mHook->setExtraRenderer(mMesh);
    mHook->setCamera(camera);
    mHook->keepOpaque();
    if (mTilted) { // It is seen at a slant.
        for (const char* path : {"mesh/texture/vesk.atf", "mesh/normal/vesk_normal.atf"}) {
            LoadingManager::instance().getTexture(path)->setAnisotropic(ANISOTROPY);
        }
    }
    // Sets the orientation at once, without waiting for the first call from the clock.
    update();
    ClockManager::instance().addClockObjectAt(this); // Before the interface is drawn.
}

void TurningPlanet::update() {
    Base3D& base = mMesh->base();
    // Each update starts from nothing, or the lean would add up.
    base.identityOrientation();
    if (mTilted) {
        base.rotateRi(LEAN_BACK);
        base.rotateFw(LEAN_ASIDE);
    }
    // After 360 seconds the globe has made exactly ten turns, so the wrap is not seen. A speed
    // that is not a whole number would make it jump there.
    base.rotateUp(DEGREES_PER_SECOND * std::fmod(0.001 * static_cast<double>(Utils::timer()), 360));
}

} // namespace quellan
