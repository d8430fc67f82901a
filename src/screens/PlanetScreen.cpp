/*
 * Puts a planet mesh into the layout's hook and turns it by the clock. `showPlanet` builds the
 * mesh and its camera when the layout has loaded, and `update` then sets the orientation anew
 * through `turnPlanet`. A layout without the hook leaves `mPlanet` empty, and the planet's steps
 * are skipped.
 */
#include "screens/PlanetScreen.h"

#include <cmath>
#include <memory>

#include "system/UI/XRendererHook.h"
#include "system/UI/animation/XFadeInAnimation.h"
#include "system/UI/animation/XFadeOutAnimation.h"
#include "system/gfx/mesh/Mesh3D.h"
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

void PlanetScreen::setUp() {
    VeskScreen::setUp();
    mDefaultInTransitionClass = []() -> Ref<XAnimation> { return make<XFadeInAnimation>(/*scaleIn=*/false); };
    mDefaultOutTransitionClass = []() -> Ref<XAnimation> {
        return make<XFadeOutAnimation>(XFadeOutAnimation::DURATION_MS, /*scaleOut=*/false);
    };
}

void PlanetScreen::onArrival() {
    if (mPlanet && parent()) {
        // Only a screen with a planet of its own hides the others; otherwise the former planet
        // would vanish with nothing in its place.
        hidePlanets(*parent(), this);
    }
}

void PlanetScreen::hidePlanets(const XDisplayObject& parent, const PlanetScreen* except) {
    for (XDisplayObject* child : parent.children()) {
        // Looks at direct children only. With `except` null, every `PlanetScreen` among them loses
        // its planet.
        if (auto* former = as<PlanetScreen>(child); former && former != except) {
            former->setVisible("uiHook", false);
        }
    }
}

void PlanetScreen::onLoadComplete() {
    if (auto* hook = find<XRendererHook>("uiHook")) {
        showPlanet(*hook);
    }
    VeskScreen::onLoadComplete();
}

void PlanetScreen::showPlanet(XRendererHook& hook) {
    mPlanet = registerObject(make<Mesh3D>(LoadingManager::instance().getMeshData("mesh/vesk.3do")));
    const auto camera = std::make_shared<PerspectiveCamera>();
    camera->lookAt({0, 0, 0}, {1, 1, 1});
    hook.setExtraRenderer(mPlanet);
    hook.setCamera(camera);
    hook.keepOpaque();
    if (mTiltsPlanet) { // It is seen at a slant.
        for (const char* path : {"mesh/texture/vesk.atf", "mesh/normal/vesk_normal.atf"}) {
            LoadingManager::instance().getTexture(path)->setAnisotropic(ANISOTROPY);
        }
    }
    turnPlanet();
}

void PlanetScreen::turnPlanet() {
    Base3D& base = mPlanet->base();
    // Starting from identity keeps the lean and the turn from adding up over the updates.
    base.identityOrientation();
    if (mTiltsPlanet) {
        base.rotateRi(LEAN_BACK);
        base.rotateFw(LEAN_ASIDE);
    }
    // One turn takes 36 seconds: a timer at 9000 ms gives 90 degrees. The remainder starts over
    // after 360 seconds, which is 3600 degrees or ten whole turns, so the planet does not jump
    // there.
    base.rotateUp(DEGREES_PER_SECOND * std::fmod(0.001 * static_cast<double>(Utils::timer()), 360));
}

void PlanetScreen::update() {
    VeskScreen::update();
    if (mPlanet) {
        turnPlanet();
    }
}

} // namespace quellan
