#pragma once

#include <exception>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "support/Value.h"
#include "system/basic/UncaughtErrors.h"

namespace quellan {

/// Speaks to the game-analytics service: each event is one signed JSON POST to address/game key/kind.
class GameAnalyticsClient : private UncaughtErrors {
public:
    struct Settings {
        /// Without an address nothing is sent.
        std::string url;
        std::string secretKey;
        std::string gameKey;
        std::string build;
        std::string userId;
    };

    /// Begins a session with an id of its own.
    explicit GameAnalyticsClient(Settings settings);

    /// In debug mode every event is logged too.
    void setDebugMode(bool on) { mDebugMode = on; }
    /// From now on uncaught errors are recorded, each message once, and then reported as before.
    void captureUncaughtErrors() { mErrorHook.emplace(static_cast<UncaughtErrors&>(*this)); }

    void addDesignEvent(std::string_view eventId, double value, std::string_view area);

private:
    void onUncaughtError(const std::exception& error) override;
    void send(std::string_view kind, Value event);

    Settings mSettings;
    std::string mSessionId;
    bool mDebugMode = false;
    std::set<std::string> mRecordedErrors;
    std::optional<Hook<UncaughtErrors>> mErrorHook;
};

} // namespace quellan
