#pragma once

#include <cmath>

#include "game/manager/StateManager.h"
#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "support/Numbers.h"

// Short names for what most hints read.
namespace quellan::hints {

inline ProfileManager& profile() {
    return ProfileManager::instance();
}

inline double money() {
    return profile().money();
}

inline double wholeMoney() {
    return std::trunc(money());
}

inline int era() {
    return StateManager::instance().phase();
}

inline int timesSolved(Tutorial id) {
    return TutorialManager::instance().getTutorialCount(id);
}

inline bool neverSolved(Tutorial id) {
    return timesSolved(id) == 0;
}

} // namespace quellan::hints
