#include "screens/PlanetScreen.h"

#include "screens/TurningPlanet.h"
#include "system/UI/XRendererHook.h"
#include "system/UI/animation/XFadeInAnimation.h"
#include "system/UI/animation/XFadeOutAnimation.h"

namespace quellan {

void PlanetScreen::setUp() {
    VeskScreen::setUp();
    mDefaultInTransitionClass = []() -> Ref<XAnimation> { return make<XFadeInAnimation>(/*scaleIn=*/false); };
    mDefaultOutTransitionClass = []() -> Ref<XAnimation> {
        return make<XFadeOutAnimation>(XFadeOutAnimation::DURATION_MS, /*scaleOut=*/false);
    };
}

/// The planet does not fade, so two of them would cut into each other.
void PlanetScreen::onArrival() {
    if (!mPlanet || !parent()) {
        return;
    }
    for (XDisplayObject* sibling : parent()->children()) {
        if (auto* former = as<PlanetScreen>(sibling); former && former != this) {
            former->setVisible("uiHook", false);
        }
    }
}

void PlanetScreen::onLoadComplete() {
    if (auto* hook = find<XRendererHook>("uiHook")) {
        mPlanet = registerObject(make<TurningPlanet>(*hook, mTiltsPlanet));
    }
    VeskScreen::onLoadComplete();
}

void PlanetScreen::update() {
    VeskScreen::update();
    if (mPlanet) {
        mPlanet->turn();
    }
}

} // namespace quellan
