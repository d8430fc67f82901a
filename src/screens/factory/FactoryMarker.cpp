#include "screens/factory/FactoryMarker.h"

#include <iterator>
#include <utility>

#include "game/Notices.h"
#include "game/utils/GoodUtils.h"
#include "game/world/entities/Factory.h"
#include "game/world/renderer/WorldRenderer.h"
#include "screens/location/EconomyDisplay.h"
#include "screens/map/TurningModel.h"
#include "support/Numbered.h"
#include "system/UI/XButton.h"
#include "system/UI/XRendererHook.h"
#include "system/gfx/mesh/Mesh3D.h"
#include "system/network/CopyKeeper.h"

namespace quellan {

namespace {

constexpr int OUTPUT_SLOTS = 3;

} // namespace

FactoryMarker::FactoryMarker(Factory* factory) : mFactory(factory) {}

void FactoryMarker::setUp() {
    Marker::setUp();
    trackPageView();
    setCamera(WorldRenderer::instance().rendererCamera());
    registerXEventListener(mFactory, WorldEntity::REMOVED, &FactoryMarker::close);
}

void FactoryMarker::onLoadComplete() {
    Marker::onLoadComplete();
    setText("uiTxtName", mFactory->typeName());
    setText("uiTxtPlace", mFactory->name());
    const Location::Goods& goods = mFactory->output();
    for (int slot = 0; slot < OUTPUT_SLOTS; ++slot) {
        XDisplayObject& block = findSafe(numbered("uiOutput", slot + 1));
        block.setVisible(slot < std::ssize(goods));
        if (block.visible()) {
            showGood(block, goods[slot]);
            block.setText("uiTxtGood", GoodUtils::getName(goods[slot]));
        }
    }
    setTarget(mFactory->posHandle());
    onReady();
}

void FactoryMarker::showModel(Ref<Mesh3D> model) {
    registerObject(make<TurningModel>(find<XRendererHook>("uiHook")))->show(std::move(model));
}

void FactoryMarker::askForInvestments(XButton& button, Method<NetRequest&> onAnswer) {
    button.setEnabled(false);
    const auto ask = [this, &button, onAnswer = std::move(onAnswer)] {
        button.setEnabled(true);
        call("location/investments", {{"id", mFactory->id()}}, onAnswer, Notices::failureToast(), {}, &button);
    };
    // One that is on its way, as from a screen that is closed by now, counts as well, and raises the price.
    CopyKeeper::instance().whenSettled(Copies::LOCATIONS, {&button, ask});
}

bool FactoryMarker::checkAccessible() const {
    const bool accessible = mFactory->isAccessible();
    if (!accessible) {
        Notices::toast("SID_SI_FACTORY_NOT_CONNECTED");
    }
    return accessible;
}

} // namespace quellan
