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

void PlanetScreen::onArrival() {
    if (mPlanet && parent()) {
        hidePlanets(*parent(), this);
    }
}

void PlanetScreen::hidePlanets(const XDisplayObject& parent, const PlanetScreen* except) {
    for (XDisplayObject* child : parent.children()) {
        if (auto* former = as<PlanetScreen>(child); former && former != except) {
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

} // namespace quellan
