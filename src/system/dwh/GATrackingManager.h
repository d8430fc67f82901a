#pragma once

#include <string_view>

#include "system/dwh/TrackingManager.h"

namespace quellan {

/// The web-analytics back end: one hit for each call.
class GATrackingManager : public TrackingManager {
public:
    /// Opens a session, after closing the one that runs.
    void init() override;
    void trackEvent(std::string_view category, std::string_view action, std::string_view label, double value) override;
    void trackPageView(std::string_view page) override;
    void startSession() override;
    void stopSession() override;

private:
    void sendHit(Value hit) const;

    bool mStarted = false;
};

} // namespace quellan
