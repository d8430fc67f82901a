/*
 * Registers the player by email or through Facebook. Both ways start the shared Registration and
 * end in onRegistered(), which saves the avatar and closes the screen. mRegistration points to it
 * only after this screen has started one, and closing or disposing of the screen abandons it
 * through that pointer. checkRegistration() is the gate for other code: it lets registered players
 * pass and offers this screen to the others.
 */
#include "screens/user/Register.h"

#include <cstddef>
#include <string>
#include <string_view>
#include <utility>

#include "game/Notices.h"
#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/player/Avatar.h"
#include "screens/player/EditAvatar.h"
#include "screens/user/Registration.h"
#include "support/Text.h"
#include "system/UI/XButton.h"
#include "system/UI/XTextInput.h"
#include "system/dwh/TrackingManager.h"
#include "system/locale/Loca.h"
#include "system/social/TinyFB.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

// Returns false in every case, so that a check can show its message and fail in one statement.
bool refuse(std::string_view title, std::string_view message) {
    Root::addScreen(PopUp::createOkPopUp(title, message, {}, Notices::INFO_ICON));
    return false;
}

} // namespace

bool Register::checkRegistration() {
    if (ProfileManager::instance().isRegistered()) {
        return true;
    }
    // Bound to the root, because in this static method there is no screen yet that could own the
    // callback.
    const Callback<> open{&Root::instance(), [] { Root::addScreen(make<Register>()); }};
    Root::addScreen(PopUp::createOkPopUp("SID_NOT_REGISTERED_TITLE", "SID_NOT_REGISTERED_MESSAGE",
                                         PopUp::whenConfirmed(open), "bt_round_blue_astronaut"));
    return false;
}

void Register::setUp() {
    VeskScreen::setUp();
    trackPageView();
    block();
    load("Register.xml");
    onClick("uiBtRegisterAvatar", &Register::registerByEmail);
    onClick("uiBtFb", &Register::registerSocially);
    onClick("uiBtShowAGB", [] { Utils::openURL(Loca::translate("SID_AGB_URL")); });
    onClick("uiBtClose", [this] {
        // Only the close button resets the best step. A screen that closes after a registration
        // leaves it alone.
        TutorialManager::instance().setBestStep(0);
        close();
    });
}

void Register::onLoadComplete() {
    const bool socialOnly = ProfileManager::instance().isInFacebookCanvas();
    setVisible("uiFBBlock", socialOnly);
    setVisible("uiEmailBlock", !socialOnly);
    wireInputs();
    findSafe("uiAvatarScreen").addChild(make<EditAvatar>(/*embedded=*/true));
    VeskScreen::onLoadComplete();
}

void Register::wireInputs() {
    mName = findInput("uiInputUserName");
    mEmail = findInput("uiInputEmail");
    mPassword = findInput("uiInputPassword");
    registerXEventListener(mName, XTextInput::ENTER_EVENT, [this] { mEmail->showTextInput(); });
    registerXEventListener(mEmail, XTextInput::ENTER_EVENT, [this] { mPassword->showTextInput(); });
}

bool Register::checkForm() const {
    // The checks stop at the first failure, so the player sees one message at a time.
    if (mName->isInitialText() || mEmail->isInitialText() || mPassword->isInitialText()) {
        return refuse("SID_REGISTER_ENTER_ALL_TITILE", "SID_REGISTER_ENTER_ALL_MESSAGE");
    }
    // Both limits are themselves allowed lengths.
    if (const std::size_t length = characterCount(mName->enteredText()); length < MIN_CHARS || length > MAX_CHARS) {
        return refuse("SID_REGISTER_INVALID_NAME_TITLE", "SID_REGISTER_INVALID_NAME_MESSAGE");
    }
    if (!Utils::validMail(mEmail->enteredText())) {
        return refuse("SID_REGISTER_INVALID_NAME_TITLE", "SID_REGISTER_EMAIL_NAME_MESSAGE");
    }
    return true;
}

void Register::registerByEmail(XButton& button) {
    // The running registration is asked first, so a tap in the meantime does not bring up messages
    // about the form.
    if (Registration::running() || !checkForm()) {
        return;
    }
    TrackingManager::instance().trackEvent("account", "create", "click register", 1);
    mRegistration = &Registration::instance();
    mRegistration->startByEmail({mName->enteredText(), mEmail->enteredText(), mPassword->enteredText()},
                                {this, &Register::onRegistered});
    button.lockFor(*mRegistration);
}

void Register::registerSocially() {
    if (!Registration::running()) {
        TrackingManager::instance().trackEvent("account", "create", "click facebook register", 1);
        TinyFB::instance().login({this, &Register::onSocialLogin});
    }
}

void Register::onSocialLogin() {
    const std::string& token = TinyFB::instance().token();
    // The token arrives some time after the tap. By then a registration may have been started by
    // email or the screen may have been closed, so both are checked here.
    if (!token.empty() && !Registration::running() && !isClosed()) {
        mRegistration = &Registration::instance();
        mRegistration->startSocially(token, {this, &Register::onRegistered});
    }
}

void Register::onRegistered() {
    // Saved before close(), while the screen and its avatar are still in place.
    if (auto* avatar = find<Avatar>("uiAvatar")) {
        avatar->saveAvatar();
    }
    close();
}

void Register::abandonRegistration() {
    // The pointer is cleared as it is read, so close() followed by onDispose() abandons just once.
    // The Registration is shared, and a second call could hit one that was started later by
    // someone else.
    if (Registration* registration = std::exchange(mRegistration, nullptr)) {
        registration->abandon();
    }
}

void Register::close() {
    abandonRegistration();
    VeskScreen::close();
}

void Register::onDispose() {
    // Covers a screen that is disposed of without close(), whose callback would otherwise stay
    // with the running registration.
    abandonRegistration();
    VeskScreen::onDispose();
}

} // namespace quellan
