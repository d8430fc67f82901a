#include "screens/PlanetScreen.h"

#include "screens/TurningPlanet.h"
#include "system/UI/XRendererHook.h"

namespace quellan {

void PlanetScreen::onLoadComplete() {
    if (auto* hook = find<XRendererHook>("uiHook")) {
        mPlanet = registerObject(make<TurningPlanet>(*hook));
        if (mTiltsPlanet) {
            mPlanet->tilt();
        }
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
