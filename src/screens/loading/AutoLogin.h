#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "support/Value.h"
#include "system/basic/BaseObject.h"

namespace quellan {

/// Logs the player in with whatever is at hand, and opens the screen that the outcome leads to. In order of precedence:
/// a launch token, an anonymous player's stored session, the social network (inside its page), the stored login.
class AutoLogin : public BaseObject {
public:
    void start();

private:
    void awaitKeyring(std::int64_t since, std::int64_t noticesShown);
    void logIn();

    void verifyLaunchToken(const std::string& token);
    void onTokenVerified(NetRequest& request);
    void onTokenRejected(NetRequest& request);

    void resumeAnonymousSession();
    void onSessionResumed(NetRequest& request);
    void onSessionFailed(NetRequest& request);

    void onStoredSocialToken(NetRequest& request);
    void loginSocially();
    void onSocialSignIn();
    void onFreshSocialToken(NetRequest& request);

    void loginAsStored();
    void onSlowLogin();
    void onStoredLogin(NetRequest& request);

    void openServerList();
    void openLogin(const NetRequest& failed);
    void offerRetry(std::string_view reason);
    void startAsNewPlayer();

    Weak<NetRequest> mStoredLogin;
};

} // namespace quellan
