/*
 * Passes tracking calls on to a GameAnalyticsClient that exists only between init and disposal;
 * outside that time they are dropped. The client is set up from the deployment's settings and the
 * local record.
 */
#include "system/dwh/GameAnalyticsTrackingManager.h"

#include <string>
#include <string_view>

#include "system/app/AppInfo.h"
#include "system/browsergame/LocalRecord.h"
#include "system/config/Deployment.h"

namespace quellan {

void GameAnalyticsTrackingManager::init() {
    // A later login keeps the first client, and with it the session id and the user id read at
    // that time.
    if (mClient) {
        return;
    }
    // Built in place, because captureUncaughtErrors hooks in a reference to this very object.
    mClient.emplace(GameAnalyticsClient::Settings{
        .url = deployment().gameAnalyticsUrl,
        .secretKey = deployment().gameAnalyticsSecretKey,
        .gameKey = deployment().gameAnalyticsGameKey,
        .build = std::string(APP_VERSION),
        .userId = std::to_string(LocalRecord::instance().get(LocalRecord::ACCOUNT_ID).toInt()),
    });
    mClient->setDebugMode(false);
    mClient->captureUncaughtErrors();
}

void GameAnalyticsTrackingManager::trackEvent(std::string_view category, std::string_view action, std::string_view,
                                              double value) {
    if (mClient) {
        // The category becomes the event id and the action the area; the label is not passed on.
        // The page view "shop" arrives as event "pageview", area "shop", value 1.
        mClient->addDesignEvent(category, value, action);
    }
}

void GameAnalyticsTrackingManager::trackPageView(std::string_view page) {
    trackEvent("pageview", page, {}, 1);
}

void GameAnalyticsTrackingManager::onDispose() {
    // Destroying the client also takes its error hook away.
    mClient.reset();
    TrackingManager::onDispose();
}

} // namespace quellan
