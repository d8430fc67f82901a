#pragma once

#include <string_view>

#include "system/basic/BaseObject.h"

namespace quellan {

/// The analytics facade, and the base of its back ends. Nothing is reported before `init`, nothing is ever retried,
/// and nothing leaves the machine unless the deployment names the service's address.
class TrackingManager : public BaseObject {
public:
    /// The one that hands each call to all back ends.
    static TrackingManager& instance();

    /// Called after each login.
    virtual void init() {}

    virtual void trackEvent([[maybe_unused]] std::string_view category, [[maybe_unused]] std::string_view action,
                            [[maybe_unused]] std::string_view label, [[maybe_unused]] double value = 0) {}
    virtual void trackPageView([[maybe_unused]] std::string_view page) {}

    virtual void startSession() {}
    virtual void stopSession() {}
    /// Sends what a back end has held back. None does at present.
    virtual void flush() {}
};

} // namespace quellan
