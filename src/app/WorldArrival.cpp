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
#include "system/load/LoadingManager.h"

namespace quellan {
namespace {

constexpr int MAX_FRAMES_COVERED = 120;

} // namespace

void WorldArrival::await(World& world) {
    registerXEventListener(world, World::READY_EVENT, &WorldArrival::onReady);
    registerXEventListener(world, World::FAILED_EVENT, &WorldArrival::onFailed);
}

void WorldArrival::onReady() {
    uncoverWhenLoaded(MAX_FRAMES_COVERED);
}

void WorldArrival::uncoverWhenLoaded(int framesLeft) {
    // The ground asks for its textures when it is first drawn, and is an ugly sight without them.
    const bool loaded = framesLeft < MAX_FRAMES_COVERED - 1 && LoadingManager::instance().fetcher().idle();
    if (loaded || framesLeft == 0) {
        Root::instance().findSafe("uiMapUI").addChildAt(&UIMapContainer::instance(), 0);
        disposeExisting<Loading>();
        if (!MainAssets::haveAllAtlases()) {
            ShortInfo::info("SID_LOAD_FAILED_FILES");
        }
    } else {
        addDelay(0, [this, framesLeft] { uncoverWhenLoaded(framesLeft - 1); });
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
