/*
 * Logs a player in by name or through Facebook, or starts a guest game, and then shows the next
 * screen through StartFlow: the server list after a login, the new servers for a guest. All three
 * ways first pass warnOfLostGuest(). A login by name runs from submit() over logIn() to
 * onLoginAnswer(), one through Facebook from logInSocially() over onSocialLogin() to
 * onSocialAccount(). Whether a login by name is running is not stored anywhere else than in the
 * enabled state of the button "uiBtOk".
 */
#include "screens/user/Login.h"

#include <string>
#include <string_view>

#include "game/Notices.h"
#include "game/profile/ProfileManager.h"
#include "screens/PopUp.h"
#include "screens/user/NewServer.h"
#include "screens/user/ServerList.h"
#include "screens/user/StartFlow.h"
#include "system/UI/XCheckButton.h"
#include "system/UI/XTextInput.h"
#include "system/browsergame/Storage.h"
#include "system/dwh/TrackingManager.h"
#include "system/locale/Loca.h"
#include "system/locale/LocalisationManager.h"
#include "system/network/NetRequest.h"
#include "system/social/TinyFB.h"
#include "system/utils/Globals.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr double KEYRING_POLL_MS = 200;
constexpr double PHONE_PANEL_SCALE = 1.3;
constexpr double PLAY_BUTTON_SCALE = 1.2;
constexpr double PHONE_PLAY_BUTTON_SCALE = 1.6;

void track(std::string_view action, std::string_view label) {
    TrackingManager::instance().trackEvent("account", action, label);
}

} // namespace

void Login::setUp() {
    PlanetScreen::setUp();
    mTiltsPlanet = false;
    // A player who came with a launch token logs in on the home page, which issues a new one.
    if (Globals::instance().getValue("token").isSet()) {
        Utils::openURL(Loca::translate("SID_URL_WEB"));
    }
    trackPageView();
    load("Login.xml");
    onClick("uiBtOk", &Login::submit);
    onClick("uiBtFacebook", [this] { warnOfLostGuest(&Login::logInSocially); });
    onClick("uiBtForgotPassword", [] { Utils::openURL(Loca::translate("SID_URL_PASSWORD_RESET")); });
    onClick("uiBtPlay", [this] {
        track("create", "click playnow");
        warnOfLostGuest(&Login::startGuest);
    });
}

void Login::onLoadComplete() {
    const ProfileManager& profile = ProfileManager::instance();
    setVisible("uiImgFacebookBlock", !profile.kongregate());
    findSafe("uiLoginBlock").setScale(smartPhone() ? PHONE_PANEL_SCALE : 1);
    findSafe("uiBtPlay").setScale(smartPhone() ? PHONE_PLAY_BUTTON_SCALE : PLAY_BUTTON_SCALE);
    // The label is an image for each language, for instance "ui_playnow_typo_de" for "de". Where
    // there is no such asset, the image of the layout stays.
    if (const std::string label = "ui_playnow_typo_" + LocalisationManager::instance().language(); getAsset(label)) {
        setImage("uiImgLabel", label);
    }

    // Has to come before fillInputs(), which writes through the two members that are set here.
    wireInputs();
    const bool newcomer = !fillInputs();
    setVisible("uiHelpBlock", newcomer && !smartPhone());
    setVisible("uiHelpBlockSmart", newcomer && smartPhone());
    setCheck("uiChkRememberPW", profile.savePassword());
    showHowLongPasswordsLast();
    PlanetScreen::onLoadComplete();
}

/// Only the keyring takes passwords, and it may take its time to answer.
void Login::showHowLongPasswordsLast() {
    const platform::SecretStore& secrets = Storage::instance().secrets();
    // keepsPasswords() is asked only when the store has been read. Until then the method calls
    // itself again every 200 ms, and the check box keeps its usual text.
    if (secrets.isReading()) {
        addDelay(KEYRING_POLL_MS, &Login::showHowLongPasswordsLast);
    } else if (!secrets.keepsPasswords()) {
        findSafe("uiChkRememberPW").setText("uiLabel", "SID_REMEMBER_PASSWORD_FOR_NOW");
        setTooltip("uiChkRememberPW", "SID_TT_NO_KEYRING");
    }
}

void Login::wireInputs() {
    mName = findInput("uiName");
    mPassword = findInput("uiPassword");
    // Enter leads from the name to the password, and from there submits the form.
    registerXEventListener(mName, XTextInput::ENTER_EVENT, [this] { mPassword->showTextInput(); });
    registerXEventListener(mPassword, XTextInput::ENTER_EVENT, &Login::submit);
}

bool Login::fillInputs() {
    const ProfileManager& profile = ProfileManager::instance();
    if (profile.hasLoginUserName()) {
        mName->setPlainText(profile.loginUserName());
    }
    mPassword->setPlainText(profile.password());
    // One filled input is enough: a remembered name without a password already counts as a
    // returning player, and the help stays hidden.
    return !mName->isInitialText() || !mPassword->isInitialText();
}

void Login::onCheckChange(XCheckButton& check) {
    if (check.name() == "uiChkRememberPW") {
        ProfileManager::instance().setSavePassword(check.value());
    }
}

void Login::warnOfLostGuest(void (Login::*goOn)()) {
    // The stored guest is given up before goOn runs, so neither a login nor a new guest game
    // begins while the old one is still held.
    const auto giveUp = [this, goOn] {
        ProfileManager::instance().giveUpGuest();
        (this->*goOn)();
    };
    if (ProfileManager::instance().guestAtStake()) {
        addChild(PopUp::createABPopUp("SID_GUEST_LOSS_TITLE", "SID_GUEST_LOSS_MESSAGE", "SID_GUEST_GIVE_UP",
                                      "SID_CANCEL", PopUp::whenConfirmed({this, giveUp}), Notices::INFO_ICON));
    } else {
        (this->*goOn)();
    }
}

void Login::submit() {
    // Enter in the password input comes here without touching the button, so a locked button alone
    // would not stop a second login.
    if (!loggingIn() && !isClosed()) {
        warnOfLostGuest(&Login::logIn);
    }
}

void Login::logIn() {
    // Asked again, because the warning may have stood open since submit() and a login may have
    // started in the meantime.
    if (loggingIn()) {
        return;
    }
    const std::string name = mName->enteredText();
    const std::string password = mPassword->enteredText();
    // Name and password are captured by value, so the answer stores what was sent even if the
    // player has edited the inputs since.
    const auto onAnswer = [this, name, password](NetRequest& request) { onLoginAnswer(request, name, password); };
    // Dropped with the screen, so that a late answer cannot log in someone who has gone on as a guest.
    const Ref<NetRequest> login = ProfileManager::instance().login(name, password, {this, onAnswer});
    disposeWithThis(login);
    // This lock is also what loggingIn() reads. Without it a second login could start while the
    // first is under way.
    findButton("uiBtOk")->lockFor(*login);
}

void Login::onLoginAnswer(NetRequest& request, const std::string& name, const std::string& password) {
    if (request.succeeded()) {
        ProfileManager& profile = ProfileManager::instance();
        profile.setUserLoginName(name);
        // When saving is off an empty password is set, so that one from an earlier login does not
        // remain.
        profile.setPassword(profile.savePassword() ? password : "");
        close();
        StartFlow::show(make<ServerList>());
        return;
    }
    switch (request.error()) {
        // These three errors share one message about the account data; the others go to the error
        // display of StartFlow.
        case Errors::WRONG_PARAMS:
        case Errors::ENTITY_NOT_FOUND:
        case Errors::WRONG_CREDENTIALS:
            addChild(PopUp::createOkPopUp("SID_ERROR", "SID_ERROR_INVALID_ACCOUNT_DATA", {}, Notices::INFO_ICON));
            break;
        default:
            StartFlow::showError(*this, request);
    }
}

void Login::startGuest() {
    ProfileManager& profile = ProfileManager::instance();
    // Token, id and registration are reset before the next screen opens, so that the guest does
    // not go on under the identity of an earlier account.
    profile.setSessionToken({});
    profile.setId(0);
    profile.setRegistered(false);
    track("create", "new server");
    StartFlow::show(make<NewServer>());
}

void Login::logInSocially() {
    addChild(PopUp::createOkPopUp("SID_FACEBOOK_LOGIN_TITLE", "SID_FACEBOOK_LOGIN_MESSAGE", {}, "icon_facebookblue"));
    TinyFB::instance().login({this, &Login::onSocialLogin});
}

void Login::onSocialLogin() {
    // A social login that ends without a token leaves the screen as it is, and the player can
    // choose again.
    if (const std::string& token = TinyFB::instance().token(); !token.empty()) {
        const auto login = ProfileManager::instance().loginWithFacebook(token, {this, &Login::onSocialAccount});
        findButton("uiBtFacebook")->lockFor(*login);
    }
}

void Login::onSocialAccount(NetRequest& request) {
    if (request.succeeded()) {
        track("login", "facebook");
        StartFlow::show(make<ServerList>());
    } else {
        track("create", "facebook playnow");
        // A request that does not succeed leads on to a guest game instead of an error message.
        startGuest();
    }
}

} // namespace quellan
