/*
 * Listens to the world for its two outcomes and turns each into what the player sees. Readiness
 * starts a check that repeats itself until the wait is over, and only then is the loading screen
 * dropped; failure leads to a message that quits the client.
 */
#include "app/WorldArrival.h"

#include "app/modes/MainAssets.h"
#include "game/Notices.h"
#include "game/world/World.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/ShortInfo.h"
#include "screens/loading/Loading.h"
#include "screens/map/UIMapContainer.h"
#include "system/app/BaseApp.h"
#include "system/basic/DisposeExisting.h"

namespace quellan {

void WorldArrival::setUp() {
    BaseObject::setUp();
    World& world = World::instance();
    registerXEventListener(world, World::READY_EVENT, &WorldArrival::uncoverWhenLoaded);
    registerXEventListener(world, World::FAILED_EVENT, &WorldArrival::onFailed);
}

void WorldArrival::uncoverWhenLoaded() {
    if (!mWait.isOver(World::instance())) {
        // The method schedules itself anew instead of looping, so control returns to the caller
        // between two checks.
        addDelay(0, &WorldArrival::uncoverWhenLoaded);
        return;
    }
    Root::instance().findSafe("uiMapUI").addChildAt(&UIMapContainer::instance(), 0);
    disposeExisting<Loading>();
    // A missing atlas does not keep the player out: the map is uncovered by now, and a notice is
    // all that follows.
    if (!MainAssets::haveAllAtlases()) {
        ShortInfo::info("SID_LOAD_FAILED_FILES");
    }
}

void WorldArrival::onFailed() {
    // The layer of the other screens is hidden during the load.
    const auto quit = [] { BaseApp::current().exit(); };
    Root::instance()
        .findSafe("uiRootLoading")
        .addChild(PopUp::createOkPopUp("SID_LOAD_FAILED", "SID_LOAD_FAILED_MAP", {this, quit}, Notices::INFO_ICON));
}

} // namespace quellan
