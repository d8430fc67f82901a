/*
 * Carries out mode switches one after another and tells listeners about each. The front of
 * mSwitches is the switch under way, so a non-empty queue also serves as the sign that one is
 * running.
 */
#include "system/gamemode/GameModeManager.h"

#include <utility>

#include "system/basic/UncaughtErrors.h"
#include "system/clock/ClockManager.h"

namespace quellan {

void GameModeManager::setUp() {
    ClockManager::instance().addClockObjectAt(this);
}

void GameModeManager::setGameMode(Ref<GameMode> mode) {
    mSwitches.push_back(std::move(mode));
    if (mSwitches.size() > 1) {
        return;
    }
    while (!mSwitches.empty()) {
        // The lambda holds its own reference, because a switch asked for meanwhile may reallocate
        // the queue.
        guarded([this, next = mSwitches.front()] { switchTo(next); });
        // Removed only now, so that calls from onExit, onEnter or a listener find the queue
        // occupied and just append.
        mSwitches.erase(mSwitches.begin());
    }
}

void GameModeManager::switchTo(const Ref<GameMode>& mode) {
    // Made before mGameMode changes, to catch the mode that is being left.
    GameModeChangeEvent event(mode, mGameMode);
    if (mGameMode) {
        mGameMode->onExit();
    }
    mGameMode = mode;
    if (mode) {
        mode->onEnter();
    }
    dispatchXEvent(event);
}

void GameModeManager::update() {
    if (mGameMode) {
        mGameMode->update();
    }
}

} // namespace quellan
