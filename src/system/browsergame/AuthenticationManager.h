#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <utility>

#include "system/browsergame/LocalSettings.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

/// The account side of the player: who is logged in, the account server's operations, and both kinds of settings.
/// It is reached through its subclass, the `ProfileManager`. In all its texts, empty stands for none.
///
/// Changes are saved by `writeLocalData`, the tokens to the secret store. Only the password goes there at once. A
/// stored guest is the exception: no write changes who is stored, until `saveSession` or `replaceGuest` does.
class AuthenticationManager : public XEventDispatcher {
public:
    /// The data is the name.
    static constexpr EventType CHANGE_USER_NAME_EVENT = "changeUserNameEvent";
    static constexpr EventType REGISTER_EVENT = "registerEvent";
    /// The data of these two is the key.
    static constexpr EventType SETTING_CHANGED_EVENT = "settingChangedEvent";
    static constexpr EventType LOCAL_SETTING_CHANGED_EVENT = "localSettingChangedEvent";

    virtual void init(const Callback<>& onDone = {});
    virtual void logout();

    // The account operations (AuthenticationManagerAccount.cpp). The callback gets the request, whether it succeeded or
    // not; a failure stores nothing.

    /// Makes an anonymous account with a generated password.
    void createUser(const RequestCallback& onDone = {});
    Ref<NetRequest> login(std::string_view emailOrName, std::string_view password, const RequestCallback& onDone = {});
    void registerUser(std::string_view name, std::string_view email, std::string_view password,
                      const RequestCallback& onDone = {});
    Ref<NetRequest> loginWithFacebook(std::string_view socialToken, const RequestCallback& onDone = {});
    void registerWithFacebook(std::string_view socialToken, const RequestCallback& onDone = {});
    void loginWithGamecenter(const RequestCallback& onDone = {});
    void registerWithGamecenter(const RequestCallback& onDone = {});

    /// Notes the login, and starts analytics.
    void onLoggedIn();
    bool isLoggedIn() const { return mLoggedIn; }

    // Identity.

    /// The social network's name, else the stored one, else the text key "SID_NOT_REGISTERED".
    std::string userName() const;
    /// The name as it stands, or the word for a guest.
    std::string displayName() const;
    void setUserName(std::string_view name);
    /// The name or e-mail address to log in with again; without one, `userName`.
    std::string loginUserName() const;
    bool hasLoginUserName() const;
    void setUserLoginName(std::string_view name);

    /// The player id after a game-server login, the account id before.
    int id() const;
    void setId(int id);
    int accountId() const;
    void setAccountId(int id);
    std::string facebookID() const;
    void setFacebookID(std::string_view id);

    /// False for an anonymous account.
    bool registered() const;
    bool isRegistered() const { return registered(); }
    void setRegistered(bool registered);
    /// The session came from the game centre.
    bool gameCenter() const;
    void setGameCenter(bool gameCenter);

    // Secrets.

    /// The stored session token. The one that requests carry is the `ServerManager`'s.
    std::string token() const;
    void setToken(std::string_view token);
    /// Sets the stored token and the one that requests carry.
    void setSessionToken(std::string_view token);
    std::string facebookToken() const;
    void setFacebookToken(std::string_view token);
    std::string password() const;
    void setPassword(std::string_view password);
    /// Whether a password typed on the login screen is remembered.
    bool savePassword() const;
    void setSavePassword(bool save);

    // The guest who is stored on the device (AuthenticationManagerGuest.cpp).

    /// One is stored whom no server has refused. Whoever starts another game has to warn the player first.
    bool guestAtStake() const { return mGuest == Guest::Kept || mGuest == Guest::GivenUp; }
    /// The player was warned, and agrees that the next session takes the guest's place.
    void giveUpGuest();
    /// The server knows the guest's token no more.
    void noteGuestRefused();
    /// Saves a session that a game server has granted, unless that would replace a guest who was neither given up nor
    /// refused. Such a session lasts for this run only.
    void saveSession();
    /// Saves the present identity whoever is stored: for the guest's own next session, and for their logging off.
    void replaceGuest();

    // The rest of the local record.

    void readLocalData();
    void writeLocalData();
    const Value& data() const;
    const std::string& getContext() const { return mContext; }
    /// The store could not be opened.
    bool firstStart() const { return mFirstStart; }
    /// Identifies this installation.
    std::string key() const;
    int getNumSessions() const;
    /// The master server's entry for the game server that was chosen last.
    Value lastServerData() const;
    void setLastServerData(Value server);
    /// The remembered tab of the server list.
    int serverListIndex() const;
    void setServerListIndex(int index);

    // Where the client runs, by its launch parameters.
    bool isInFacebookCanvas() const;
    bool kongregate() const;

    // Settings (AuthenticationManagerSettings.cpp). A key that is present gives its value even when that is null or
    // false.

    /// Client settings are kept on the game server, which hears of them through `saveSettings`.
    Value getSetting(std::string_view key, const Value& fallback = {}) const;
    void setSetting(std::string_view key, Value value);
    void saveSettings();

    /// Local settings are kept in the record.
    Value getLocalSetting(std::string_view key, const Value& fallback = {}) const;
    void setLocalSetting(std::string_view key, Value value);
    const Value& local() const;

protected:
    /// The context key names the record within the store.
    explicit AuthenticationManager(std::string context) : mContext(std::move(context)) {}

    void setUp() override;

    /// These two fill in the defaults, with the two below. The local ones are only made for a new record.
    virtual void createInitialSettings() {}
    virtual void createInitialLocalSettings() {}
    /// Takes the server's client settings, but for those that have been changed here and that it cannot know yet.
    void applySettings(const Value& settings);
    void initProfileSetting(std::string_view key, Value value);
    void initLocalSetting(std::string_view key, Value value);

    void applySoundVolumes();

    /// Fails a successful login whose answer brought no token, so that it cannot wipe the stored session.
    /// Returns whether the request is still a success.
    static bool requireToken(NetRequest& request, const Value& token);

private:
    enum class Guest { None, Kept, GivenUp, Refused };

    void protectGuest();
    bool storeSetting(std::string_view key, Value value);
    Ref<NetRequest> callAccountServer(std::string_view path, Value params, const Method<NetRequest&>& onEnd);
    void takeSocialRegistration(const Value& answer);
    std::string heldToken(std::string_view name) const;
    void moveTokensToSecrets();
    void restoreReferral();

    std::string mContext;
    Value mSettings = Value::object();
    /// The settings that were changed here and are not saved yet.
    std::set<std::string, std::less<>> mChangedSettings;
    /// They wait for the record's next write, or while a guest is stored, for the guest's replacement.
    std::map<std::string_view, std::string> mUnsavedTokens;
    Guest mGuest = Guest::None;
    bool mLoggedIn = false;
    bool mFirstStart = false;
};

/// The password of an anonymous account, for a random fraction in [0, 1).
std::string anonymousPassword(double fraction);

} // namespace quellan
