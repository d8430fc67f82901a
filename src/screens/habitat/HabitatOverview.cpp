#include "screens/habitat/HabitatOverview.h"

#include "game/world/renderer/ViewRenderer.h"
#include "screens/habitat/HabitatRenderer.h"
#include "screens/habitat/HabitatSwitch.h"
#include "screens/overlay/Gameoverlay.h"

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
    HabitatRenderer& scene = HabitatRenderer::instance();
    ViewRenderer::instance().addRenderChildAt(&scene, 0);
    scene.init(*this);
    mOnReady();
    if (Gameoverlay* overlay = Gameoverlay::existing()) {
        mOwnerBar = make<HabitatSwitch>();
        overlay->addUnderBlocks(mOwnerBar);
    }
}

bool HabitatOverview::loadAhead() {
    const bool sceneIsThere = HabitatRenderer::instance().loadAhead();
    return VeskScreen::loadAhead() && sceneIsThere;
}

void HabitatOverview::onDispose() {
    kill(mOwnerBar);
    VeskScreen::onDispose();
}

} // namespace quellan
