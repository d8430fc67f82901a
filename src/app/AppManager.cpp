#include "app/AppManager.h"

#include "system/gamemode/GameModeManager.h"
#include "system/hardware/MotionManager.h"

namespace quellan {

void AppManager::init() {
    BaseApp::init();
    MotionManager::instance().init();
    // PENDING(GameModeBoot): mGameModeBoot = make<GameModeBoot>(), and drop the initSystem call: its onEnter makes it
    GameModeManager::instance().setGameMode(mGameModeBoot);
    initSystem();
}

void AppManager::onLeaveGameMode(GameMode* mode) {
    if (mGameModeBoot.refersTo(mode)) {
        kill(mGameModeBoot);
    }
}

void AppManager::logOff(bool thenExit) {
    // PENDING(ProfileManager): erase an unregistered player's credentials; logout
    BaseApp::logOff(thenExit);
}

int AppManager::playerId() {
    // PENDING(ProfileManager): id
    return 0;
}

} // namespace quellan
