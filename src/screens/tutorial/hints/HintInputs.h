/*
 * Gives the hints short names for what they ask the managers. Nothing is stored here, so two calls
 * within one check can differ if the state changes between them.
 */
#pragma once

#include <cmath>
#include <functional>

#include "game/data/TransporterView.h"
#include "game/manager/StateManager.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/entities/Transporter.h"

// What most hints read.
namespace quellan::hints {

inline ProfileManager& profile() {
    return ProfileManager::instance();
}

inline double money() {
    return profile().money();
}

// For comparing with prices in whole units: 99.9 counts as 99.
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

/// The first of the player's transporters that passes the test, or null.
template <class Test>
const Transporter* firstTransporter(Test passes) {
    // A missing view gives null, just like a fleet without a match.
    if (const TransporterView* view = TransporterManager::instance().view()) {
        for (const Ref<Transporter>& transporter : view->transporters()) {
            // `std::invoke` accepts member functions such as `&Transporter::parking` as well as
            // lambdas.
            if (std::invoke(passes, *transporter)) {
                return transporter;
            }
        }
    }
    return nullptr;
}

} // namespace quellan::hints
