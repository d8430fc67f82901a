#pragma once

#include <cstddef>
#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

class Registration;

/// The form with which a guest makes an account of their game, beside the avatar editor.
class Register : public VeskScreen {
public:
    static constexpr std::size_t MIN_CHARS = 3;
    static constexpr std::size_t MAX_CHARS = 16;

    /// For actions that need an account. False for a guest, who is offered the registration.
    static bool checkRegistration();

    std::string_view className() const override { return "screens.user::Register"; }

    void close() override;

protected:
    void setUp() override;
    void onDispose() override;
    void onLoadComplete() override;

private:
    void wireInputs();
    /// False after it has told the player what is wrong.
    bool checkForm() const;
    void registerByEmail(XButton& button);
    void registerSocially();
    void onSocialLogin();
    void onRegistered();
    void abandonRegistration();

    Weak<XTextInput> mName;
    Weak<XTextInput> mEmail;
    Weak<XTextInput> mPassword;
    Weak<Registration> mRegistration;
};

} // namespace quellan
