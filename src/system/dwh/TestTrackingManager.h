#pragma once

#include <string_view>

#include "system/basic/Singleton.h"
#include "system/dwh/TrackingManager.h"

namespace quellan {

/// Reports to both analytics services side by side. Only registered players are reported to game analytics.
class TestTrackingManager : public TrackingManager, public Singleton<TestTrackingManager> {
public:
    void init() override;
    void trackEvent(std::string_view category, std::string_view action, std::string_view label, double value) override;
    void trackPageView(std::string_view page) override;
    void startSession() override { mWeb->startSession(); }
    void stopSession() override { mWeb->stopSession(); }

protected:
    void setUp() override;

private:
    Ref<TrackingManager> mWeb;
    Ref<TrackingManager> mGame;
};

} // namespace quellan
