/*
 * Moves a guest's game onto a new account by a chain of requests, where the answer to one step
 * starts the next. By e-mail the name and address are checked first, while a social registration
 * begins at createAccount(); both then register, link and log in. mGuest keeps the guest's
 * identity until the link succeeds, and onDispose() puts it back if it is still there, so an early
 * end needs no more than dispose(). mAwaitsProfile tells abandon() whether an answer must be
 * awaited before that.
 */
#include "screens/user/Registration.h"

#include <string>
#include <utility>

#include "game/Notices.h"
#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "system/network/NetRequest.h"
#include "system/network/ServerManager.h"

namespace quellan {

namespace {

constexpr double LINK_RETRY_MS = 1000;

/// The account that was made for the latest form, until the game is linked to it. A request whose answer was lost may
/// have registered it, and then another account finds the name and the address taken.
struct FormAccount : BaseObject, Singleton<FormAccount> {
    Registration::Form form;
    std::string token;
};

// Singles out a refused address, so that goesOnAfter() can name it in place of the general failure
// notice.
bool refusesEmail(const NetRequest& request) {
    return request.error() == Errors::WRONG_PARAMS && request.data()["msg"]["email"].textView() == "error.email";
}

} // namespace

Registration::Identity Registration::Identity::current() {
    const ProfileManager& profile = ProfileManager::instance();
    // Filled by position, so the order must stay that of the fields in Identity. Four of the five
    // are strings, and a swap would compile unnoticed.
    return {profile.token(), ServerManager::instance().token(), profile.facebookToken(), profile.password(),
            profile.data()};
}

void Registration::Identity::restore() const {
    ProfileManager& profile = ProfileManager::instance();
    profile.setToken(token);
    ServerManager::instance().setToken(requestToken);
    profile.setFacebookToken(socialToken);
    profile.setPassword(password);
    profile.setId(record["userID"].toInt());
    profile.setUserName(record["userName"].toText());
    profile.setUserLoginName(record["userLoginName"].toText());
    profile.setFacebookID(record["facebookID"].toText());
    profile.setGameCenter(record["gameCenter"].truthy());
    profile.setRegistered(record["isRegistered"].truthy());
    // Written last, so that the device stores the guest with all the values set above.
    profile.writeLocalData();
}

void Registration::startByEmail(Form form, Callback<> onRegistered) {
    mForm = std::move(form);
    mOnRegistered = std::move(onRegistered);
    call(
        "user/check", {{"email", mForm.email}, {"username", mForm.name}}, &Registration::onChecked,
        [this](NetRequest& request) { goesOnAfter(request); }, {}, nullptr, ServerManager::instance().userServerURL());
}

// The token must not be empty: the later steps tell the two kinds of registration apart by
// mSocialToken.empty().
void Registration::startSocially(std::string socialToken, Callback<> onRegistered) {
    mSocialToken = std::move(socialToken);
    mOnRegistered = std::move(onRegistered);
    createAccount();
}

void Registration::onChecked(NetRequest& request) {
    if (request.data()["email"].truthy() && request.data()["name"].truthy()) {
        createAccount();
    } else if (FormAccount::instance().form == mForm) {
        // The taken name may be the player's own: if the answer to a first try was lost after the
        // server had registered it, the same form sent again finds its name in use. An equal form
        // therefore goes on with the stored account, and a form that differs in any field is
        // refused.
        resume();
    } else {
        refuseForm();
    }
}

void Registration::refuseForm() {
    Notices::refuse("SID_ERROR_USER_ALREADY_EXISTS");
    dispose();
}

/// Goes on with the account of a former try, if it is that one which has taken the name.
void Registration::resume() {
    mGuest = Identity::current();
    mAccountToken = FormAccount::instance().token;
    const auto onVerified = [this](NetRequest& request) {
        // The stored account may never have got as far as its registration. Then its name differs
        // from the form's, and somebody else holds the wanted one.
        if (request.data()["name"].textView() != mForm.name) {
            refuseForm();
            return;
        }
        ProfileManager::instance().setSessionToken(mAccountToken);
        link();
    };
    call(
        "user/verify/token", {{"token", mAccountToken}}, onVerified,
        [this](NetRequest& request) { goesOnAfter(request); }, {}, nullptr, ServerManager::instance().userServerURL());
}

void Registration::createAccount() {
    // Taken before createUser(), whose answer changes the profile; later there would be no guest
    // left to read.
    mGuest = Identity::current();
    mAwaitsProfile = true;
    ProfileManager::instance().createUser({this, &Registration::onAccountCreated});
}

void Registration::onAccountCreated(NetRequest& request) {
    if (!goesOnAfter(request)) {
        return;
    }
    mAccountToken = request.data()["token"].toText();
    mAwaitsProfile = true;
    const RequestCallback next{this, &Registration::onAccountRegistered};
    if (mSocialToken.empty()) {
        // Remembered before the registration is sent, since its answer may be lost. onChecked()
        // and resume() find the account by this on the next try.
        FormAccount::instance().form = mForm;
        FormAccount::instance().token = mAccountToken;
        ProfileManager::instance().registerUser(mForm.name, mForm.email, mForm.password, next);
    } else {
        ProfileManager::instance().registerWithFacebook(mSocialToken, next);
    }
}

void Registration::onAccountRegistered(NetRequest& request) {
    // After a lost answer the server has registered the player, and refuses only the second send.
    const bool doneByFirstSend = request.wasRepeated() && request.error() == Errors::USER_ALREADY_EXISTS;
    // Without a repeated send, USER_ALREADY_EXISTS is a real refusal and ends the chain in
    // goesOnAfter(). An abandoned chain goes there too, and is disposed instead of linked.
    if ((doneByFirstSend && !mAbandoned) || goesOnAfter(request)) {
        link();
    }
}

bool Registration::goesOnAfter(const NetRequest& request) {
    mAwaitsProfile = false;
    if (request.succeeded() && !mAbandoned) {
        return true;
    }
    if (!mAbandoned && refusesEmail(request)) {
        Notices::refuse("SID_SI_INVALID_EMAIL");
    } else if (!mAbandoned) {
        Notices::requestFailed(request);
    }
    // Also reached by a successful answer to an abandoned chain. Disposing restores the guest over
    // what that answer has changed in the profile.
    dispose();
    return false;
}

void Registration::link() {
    mAwaitsProfile = true;
    ProfileManager::instance().registerVesk(mGuest->token, mAccountToken, {this, &Registration::onLinkAnswer});
}

void Registration::onLinkAnswer(NetRequest& request) {
    mAwaitsProfile = false;
    if (!request.succeeded()) {
        if (mAbandoned) {
            dispose();
        } else {
            // The account is already registered here, so a failed link is tried again each second
            // until it succeeds or the chain is abandoned. During the pause mAwaitsProfile is
            // false, and abandon() can dispose at once.
            addDelay(LINK_RETRY_MS, &Registration::link);
        }
        return;
    }
    // From here the game belongs to the account, so the guest must not come back when the chain is
    // disposed.
    mGuest.reset();
    FormAccount::instance().dispose();
    ProfileManager& profile = ProfileManager::instance();
    profile.setPassword(mForm.password);
    const auto finish = [this](NetRequest&) {
        const Callback<> onRegistered = mOnRegistered;
        dispose();
        onRegistered();
        // Last, since the button of the reward's dialog closes the form.
        if (mSocialToken.empty()) {
            TutorialManager::instance().solve(Tutorial::REGISTER);
        }
    };
    mAwaitsProfile = true;
    profile.loginVesk(mAccountToken, true, {this, finish});
}

// While a profile request is on its way, the guest is restored at once and the answer's handler
// disposes the chain, which restores them again over what the answer changed. If the link succeeds
// all the same, the login still follows.
void Registration::abandon() {
    mAbandoned = true;
    if (!mAwaitsProfile) {
        dispose();
    } else if (mGuest) {
        mGuest->restore();
    }
}

void Registration::onDispose() {
    if (mGuest) {
        mGuest->restore();
    }
    BaseObject::onDispose();
}

} // namespace quellan
