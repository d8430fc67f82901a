#include "app/WorldArrival.h"

#include "game/world/World.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/loading/Loading.h"
#include "screens/map/UIMapContainer.h"
#include "system/app/BaseApp.h"
#include "system/basic/DisposeExisting.h"

namespace quellan {

void WorldArrival::await(World& world) {
    registerXEventListener(world, World::READY_EVENT, &WorldArrival::onReady);
    registerXEventListener(world, World::FAILED_EVENT, &WorldArrival::onFailed);
}

void WorldArrival::onReady() {
    Root::instance().findSafe("uiMapUI").addChildAt(&UIMapContainer::instance(), 0);
    disposeExisting<Loading>();
}

void WorldArrival::onFailed() {
    // The layer of the other screens is hidden during the load.
    const auto quit = [] { BaseApp::current().exit(); };
    Root::instance()
        .findSafe("uiRootLoading")
        .addChild(PopUp::createOkPopUp("SID_LOAD_FAILED", "SID_LOAD_FAILED_MAP", {this, quit}));
}

} // namespace quellan
