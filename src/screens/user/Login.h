#pragma once

#include <string>
#include <string_view>

#include "screens/PlanetScreen.h"

namespace quellan {

/// The first screen of a player who is not logged in automatically: log in by name or through the social network, or
/// play at once as a guest.
class Login : public PlanetScreen {
public:
    std::string_view className() const override { return "screens.user::Login"; }

    void onCheckChange(XCheckButton& check) override;

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void wireInputs();
    /// False when nothing is remembered.
    bool fillInputs();
    void showHowLongPasswordsLast();

    /// Goes on at once unless a stored guest is at stake, and otherwise when the player gives them up.
    void warnOfLostGuest(void (Login::*goOn)());

    /// By name.
    bool loggingIn() const { return !findSafe("uiBtOk").enabled(); }
    void submit();
    void logIn();
    void onLoginAnswer(NetRequest& request, const std::string& name, const std::string& password);
    void startGuest();

    void logInSocially();
    void onSocialLogin();
    void onSocialAccount(NetRequest& request);

    Weak<XTextInput> mName;
    Weak<XTextInput> mPassword;
};

} // namespace quellan
