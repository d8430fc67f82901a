#pragma once

#include <optional>
#include <string>

#include "support/Value.h"
#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// Turns the running guest game into that of a new, registered account: it creates the account, registers it, links
/// the game to it and logs in with it.
///
/// From the first step to the link, the profile holds an account that has no game. Whatever ends the chain before
/// the link puts the guest back; on the device they stay stored until then. The instance exists only while a chain
/// runs, so there is never more than one.
class Registration : public BaseObject, public Singleton<Registration> {
public:
    struct Form {
        std::string name;
        std::string email;
        std::string password;

        bool operator==(const Form&) const = default;
    };

    static bool running() { return existing() != nullptr; }

    /// `onRegistered` runs after the last step; a failure shows a toast and calls nothing.
    void startByEmail(Form form, Callback<> onRegistered);
    void startSocially(std::string socialToken, Callback<> onRegistered);

    /// Nobody waits for the chain any more. A request that is on its way is still heard, since it changes the profile.
    void abandon();

protected:
    void onDispose() override;

private:
    /// All of the profile that the chain overwrites.
    struct Identity {
        std::string token;
        std::string requestToken;
        std::string socialToken;
        std::string password;
        Value record;

        static Identity current();
        void restore() const;
    };

    void onChecked(NetRequest& request);
    void refuseForm();
    void resume();
    void createAccount();
    void onAccountCreated(NetRequest& request);
    void onAccountRegistered(NetRequest& request);
    /// False when the chain has ended with this answer.
    bool goesOnAfter(const NetRequest& request);
    void link();
    void onLinkAnswer(NetRequest& request);

    Form mForm;
    std::string mSocialToken; ///< empty for a registration by e-mail
    std::string mAccountToken;
    Callback<> mOnRegistered;
    std::optional<Identity> mGuest; ///< from the first step until the link
    bool mAwaitsProfile = false;    ///< one of the profile's requests is on its way
    bool mAbandoned = false;
};

} // namespace quellan
