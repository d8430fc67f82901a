/*
 * Loads the layout of the habitat screen, then has the scene built and adds the switch to the
 * mode's controls.
 */
#include "screens/habitat/HabitatOverview.h"

#include "screens/habitat/HabitatRenderer.h"
#include "screens/habitat/HabitatSwitch.h"
#include "system/UI/XUIManager.h"

namespace quellan {

void HabitatOverview::setUp() {
    VeskScreen::setUp();
    trackPageView();
    disableTransitions();
    setRelativeWidth(1);
    setRelativeHeight(1);
    load("Habitat.xml");
}

void HabitatOverview::onLoadComplete() {
    VeskScreen::onLoadComplete();
    // The hotspots look up their layer in this layout, so the scene cannot be built earlier.
    HabitatRenderer::instance().init(*this);
    mOnReady();
    if (XDisplayObject* controls = XUIManager::instance().find("uiModeHabitat")) {
        controls->addChild(registerObject(make<HabitatSwitch>()));
    }
}

} // namespace quellan
