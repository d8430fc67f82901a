/*
 * Initialises the application up to its first game mode, and ends a session either by logging off,
 * which wipes an unregistered player's credentials, or by exiting with them kept.
 */
#include "app/AppManager.h"

#include "app/modes/GameModeBoot.h"
#include "game/profile/ProfileManager.h"
#include "system/gamemode/GameModeManager.h"
#include "system/hardware/MotionManager.h"

namespace quellan {

void AppManager::init() {
    BaseApp::init();
    MotionManager::instance().init();
    // Comes last, so that the boot mode finds the base application and the motion manager
    // initialised.
    GameModeManager::instance().setGameMode(make<GameModeBoot>());
}

void AppManager::logOff(bool thenExit) {
    ProfileManager& profile = ProfileManager::instance();
    // A registered player skips the wiping and goes straight to the logout below.
    if (!profile.registered()) {
        profile.setUserLoginName({});
        profile.setUserName({});
        profile.setPassword({});
        profile.setToken({});
        profile.replaceGuest();
    }
    profile.logout();
    BaseApp::logOff(thenExit);
}

int AppManager::playerId() {
    return ProfileManager::instance().id();
}

void AppManager::endSession() {
    ProfileManager& profile = ProfileManager::instance();
    // Logging out drops the session token, which may be an unregistered player's only way back.
    if (profile.registered()) {
        profile.logout();
    } else {
        profile.writeLocalData();
    }
    exit();
}

} // namespace quellan
