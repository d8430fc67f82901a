#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "support/Hook.h"
#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

/// The extension has refused a call.
class SocialExtensionError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// A platform's native social-network login. The desktop has none, so every call is refused unless one is hooked in.
class SocialExtension {
public:
    virtual ~SocialExtension() = default;

    virtual void preferNativeDialogs() { refuse(); }
    virtual void initialiseApplication([[maybe_unused]] const std::string& applicationId) { refuse(); }
    virtual bool isSessionOpen() { refuse(); }
    virtual void closeSession([[maybe_unused]] bool forgetToken) { refuse(); }
    virtual void createSession([[maybe_unused]] const std::vector<std::string>& permissions,
                               [[maybe_unused]] bool showDialog, [[maybe_unused]] bool mayPublish) {
        refuse();
    }

private:
    [[noreturn]] static void refuse() { throw SocialExtensionError("Social login is not available on this platform"); }
};

/// Where the extension reports how its calls end.
class SocialEvents : public XEventDispatcher, public Singleton<SocialEvents> {
public:
    /// The data holds `accessToken`, `userId` and `userName`.
    static constexpr EventType SESSION_OPENED = "SocialEvents::sessionOpened";
    static constexpr EventType SESSION_CLOSED = "SocialEvents::sessionClosed";
    static constexpr EventType SESSION_OPEN_DISABLED = "SocialEvents::sessionOpenDisabled";
    static constexpr EventType SESSION_OPEN_FAILED = "SocialEvents::sessionOpenFailed";
    static constexpr EventType DIALOG_COMPLETED = "SocialEvents::dialogCompleted";
    static constexpr EventType DIALOG_CANCELLED = "SocialEvents::dialogCancelled";
    static constexpr EventType DIALOG_FAILED = "SocialEvents::dialogFailed";
};

} // namespace quellan
