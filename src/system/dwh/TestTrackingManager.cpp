/*
 * Hands tracking calls to two back ends, web analytics and game analytics, which are made in
 * setUp. Session calls go to the web one alone.
 */
#include "system/dwh/TestTrackingManager.h"

#include <string_view>

#include "system/browsergame/LocalRecord.h"
#include "system/dwh/GATrackingManager.h"
#include "system/dwh/GameAnalyticsTrackingManager.h"

namespace quellan {

TrackingManager& TrackingManager::instance() {
    // Defining the facade's instance here decides which implementation its callers get.
    return Singleton<TestTrackingManager>::instance();
}

void TestTrackingManager::setUp() {
    mWeb = registerObject(make<GATrackingManager>());
    mGame = registerObject(make<GameAnalyticsTrackingManager>());
}

void TestTrackingManager::init() {
    mWeb->init();
    // For a player who is not registered the game back end stays without a client. The calls below
    // still reach it, and it drops them itself.
    if (LocalRecord::instance().get(LocalRecord::IS_REGISTERED).truthy()) {
        mGame->init();
    }
}

void TestTrackingManager::trackEvent(std::string_view category, std::string_view action, std::string_view label,
                                     double value) {
    mWeb->trackEvent(category, action, label, value);
    mGame->trackEvent(category, action, label, value);
}

void TestTrackingManager::trackPageView(std::string_view page) {
    mWeb->trackPageView(page);
    mGame->trackPageView(page);
}

} // namespace quellan
