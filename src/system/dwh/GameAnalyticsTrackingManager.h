#pragma once

#include <optional>
#include <string_view>

#include "system/dwh/GameAnalyticsClient.h"
#include "system/dwh/TrackingManager.h"

namespace quellan {

/// The game-analytics back end: events and page views become design events.
class GameAnalyticsTrackingManager : public TrackingManager {
public:
    /// Only the first call does anything.
    void init() override;
    void trackEvent(std::string_view category, std::string_view action, std::string_view label, double value) override;
    void trackPageView(std::string_view page) override;

protected:
    void onDispose() override;

private:
    std::optional<GameAnalyticsClient> mClient;
};

} // namespace quellan
