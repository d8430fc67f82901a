/*
 * Keeps the player's account settings on this device: plain values go to the shared `LocalRecord`,
 * while tokens and the password go to the secret store of `Storage`, under names built from
 * `mContext`. `setUp` fills both from what an earlier run left, so the context has to be set
 * before it. Most accessors read and write the record directly. Tokens take a longer path: their
 * setters only fill `mUnsavedTokens`, and `writeLocalData` later moves them to the secret store,
 * unless the player is a guest.
 */
#include "system/browsergame/AuthenticationManager.h"

#include <stdexcept>
#include <string_view>
#include <utility>

#include "platform/crypto/SystemRandom.h"
#include "platform/net/Http.h"
#include "support/Bounds.h"
#include "system/browsergame/LocalRecord.h"
#include "system/browsergame/Storage.h"
#include "system/dwh/TrackingManager.h"
#include "system/locale/Loca.h"
#include "system/network/ServerManager.h"
#include "system/social/TinyFB.h"
#include "system/utils/Globals.h"

namespace quellan {
namespace {

using platform::SecretKind;

constexpr const char* GUEST_NAME = "SID_NOT_REGISTERED";
constexpr std::string_view TOKEN = "token";
constexpr std::string_view SOCIAL_TOKEN = "facebookToken";
constexpr std::string_view PASSWORD = "password";
constexpr std::string_view REFERRAL_KEYS[] = {"referrer", "partnerId", "aff_sub", "transaction_ID"};

LocalRecord& record() {
    return LocalRecord::instance();
}

Value textOrNull(std::string_view text) {
    return text.empty() ? Value(nullptr) : Value(text);
}

// Joins context and name with a dot, so each context has its own secrets: context `game` and name
// `token` give `game.token`. Changing this format would make secrets that are already stored
// unreachable.
std::string secretName(const std::string& context, std::string_view name) {
    return platform::urlEncode(context).append(".").append(name);
}

std::string readSecret(const std::string& context, std::string_view name) {
    return Storage::instance().secrets().get(secretName(context, name));
}

void writeSecret(const std::string& context, std::string_view name, std::string_view secret, SecretKind kind) {
    Storage::instance().secrets().set(secretName(context, name), std::string(secret), kind);
}

} // namespace

void AuthenticationManager::setUp() {
    // The context selects the record to read and is part of every secret's name, so nothing may be
    // loaded without it.
    if (mContext.empty()) {
        throw std::logic_error("No app related context set");
    }
    record().set("savePassword", true);
    record().set("gameCenter", false);
    createInitialSettings();
    readLocalData();
}

void AuthenticationManager::readLocalData() {
    // A failed read counts as the first start: it is tracked as a new account, and the steps below
    // then fill in what is missing.
    if (!record().read(mContext)) {
        mFirstStart = true;
        TrackingManager::instance().trackEvent("account", "create", "new");
    }
    // Runs ahead of the other steps, so that from here on `heldToken` finds old tokens in the
    // secret store.
    moveTokensToSecrets();
    protectGuest();
    if (!local().isObject()) {
        record().set("local", Value::object());
        createInitialLocalSettings();
    }
    restoreReferral();
    createInitialSettings();
    applySoundVolumes();
    // Checked only after the read, so a key from an earlier run is kept and a new GUID is made
    // just once.
    if (key().empty()) {
        record().set(LocalRecord::KEY, platform::makeGuid());
    }
}

/// A record from elsewhere may still hold them in the clear.
void AuthenticationManager::moveTokensToSecrets() {
    for (std::string_view name : {TOKEN, SOCIAL_TOKEN}) {
        if (record().data().has(name)) {
            // Stored before the record's entry is erased: if storing throws, the token is still in
            // the record.
            writeSecret(mContext, name, record().get(name).textView(), SecretKind::Token);
            record().erase(name);
        }
    }
}

/// The first referral that the client saw holds for good.
void AuthenticationManager::restoreReferral() {
    Globals& globals = Globals::instance();
    // A stored referral overwrites all four globals, even if this start brought different ones.
    // Without one, the globals are stored only when `partnerId` is set; a `referrer` alone is not
    // kept.
    if (const Value stored = record().get("ref"); stored.isObject()) {
        for (std::string_view name : REFERRAL_KEYS) {
            globals.setValue(name, stored[name]);
        }
    } else if (globals.getValue("partnerId").truthy()) {
        for (std::string_view name : REFERRAL_KEYS) {
            record().edit("ref").set(name, globals.getValue(name));
        }
    }
}

void AuthenticationManager::writeLocalData() {
    // For a guest the tokens stay in `mUnsavedTokens`, where `heldToken` still finds them, and a
    // later call stores them once `mGuest` is `None`. The record itself is written in either case.
    if (mGuest == Guest::None) {
        for (const auto& [name, token] : std::exchange(mUnsavedTokens, {})) {
            writeSecret(mContext, name, token, SecretKind::Token);
        }
    }
    record().write();
}

// A pending token wins over the stored one even when it is empty. After `setToken({})` the token
// therefore reads as empty at once, although the old secret may still be stored.
std::string AuthenticationManager::heldToken(std::string_view name) const {
    const auto unsaved = mUnsavedTokens.find(name);
    return unsaved == mUnsavedTokens.end() ? readSecret(mContext, name) : unsaved->second;
}

// The callback runs before `init` returns, after the local data has been written.
void AuthenticationManager::init(const Callback<>& onDone) {
    writeLocalData();
    onDone();
}

void AuthenticationManager::logout() {
    // Only marks the token as empty; `writeLocalData` at the end carries that to the secret store,
    // so it has to come after this.
    setToken({});
    setGameCenter(false);
    mChangedSettings.clear();
    writeLocalData();
}

void AuthenticationManager::onLoggedIn() {
    mLoggedIn = true;
    TrackingManager::instance().init();
}

// The social name comes first, then the stored one. With neither, the result is the text key
// `SID_NOT_REGISTERED`, which is not fit for display; `displayName` translates it.
std::string AuthenticationManager::userName() const {
    if (const std::string& socialName = TinyFB::instance().userName(); !socialName.empty()) {
        return socialName;
    }
    const std::string stored = record().get("userName").toText();
    return stored.empty() ? GUEST_NAME : stored;
}

std::string AuthenticationManager::displayName() const {
    const std::string name = userName();
    return name == GUEST_NAME ? Loca::translate(name) : name;
}

void AuthenticationManager::setUserName(std::string_view name) {
    const Value value = textOrNull(name);
    record().set("userName", value);
    // Sent after the record has changed, and also when the name is the same as before. `userName`
    // may still return the social name, so listeners get the new value with the event.
    dispatchSimpleXEvent(CHANGE_USER_NAME_EVENT, value);
}

// Falls back to `userName`, so the result can be a social name or the guest key. Ask
// `hasLoginUserName` whether a login name was really stored.
std::string AuthenticationManager::loginUserName() const {
    const std::string stored = record().get("userLoginName").toText();
    return stored.empty() ? userName() : stored;
}

bool AuthenticationManager::hasLoginUserName() const {
    return record().get("userLoginName").isSet();
}

void AuthenticationManager::setUserLoginName(std::string_view name) {
    record().set("userLoginName", textOrNull(name));
}

int AuthenticationManager::id() const {
    return record().get("userID").toInt();
}

void AuthenticationManager::setId(int id) {
    record().set("userID", id);
}

int AuthenticationManager::accountId() const {
    return record().get(LocalRecord::ACCOUNT_ID).toInt();
}

void AuthenticationManager::setAccountId(int id) {
    record().set(LocalRecord::ACCOUNT_ID, id);
}

std::string AuthenticationManager::facebookID() const {
    return record().get("facebookID").toText();
}

void AuthenticationManager::setFacebookID(std::string_view id) {
    record().set("facebookID", textOrNull(id));
}

bool AuthenticationManager::registered() const {
    return record().get(LocalRecord::IS_REGISTERED).truthy();
}

void AuthenticationManager::setRegistered(bool registered) {
    // Setting the same state again sends no event, so listeners hear only of real changes, and by
    // then the record holds the new state.
    if (registered != isRegistered()) {
        record().set(LocalRecord::IS_REGISTERED, registered);
        dispatchSimpleXEvent(REGISTER_EVENT);
    }
}

bool AuthenticationManager::gameCenter() const {
    return record().get("gameCenter").truthy();
}

void AuthenticationManager::setGameCenter(bool gameCenter) {
    record().set("gameCenter", gameCenter);
}

std::string AuthenticationManager::token() const {
    return heldToken(TOKEN);
}

void AuthenticationManager::setToken(std::string_view token) {
    mUnsavedTokens[TOKEN] = token;
}

// `ServerManager` gets the token immediately, while the stored copy waits for the next
// `writeLocalData`.
void AuthenticationManager::setSessionToken(std::string_view token) {
    setToken(token);
    ServerManager::instance().setToken(std::string(token));
}

std::string AuthenticationManager::facebookToken() const {
    return heldToken(SOCIAL_TOKEN);
}

// Waits for `writeLocalData` like the other token, but `logout` does not empty this one.
void AuthenticationManager::setFacebookToken(std::string_view token) {
    mUnsavedTokens[SOCIAL_TOKEN] = token;
}

std::string AuthenticationManager::password() const {
    return readSecret(mContext, PASSWORD);
}

void AuthenticationManager::setPassword(std::string_view password) {
    // Written at once, for guests too; unlike a token, the password never waits in
    // `mUnsavedTokens`.
    writeSecret(mContext, PASSWORD, password, SecretKind::Password);
}

bool AuthenticationManager::savePassword() const {
    return record().get("savePassword").truthy();
}

void AuthenticationManager::setSavePassword(bool save) {
    record().set("savePassword", save);
}

const Value& AuthenticationManager::data() const {
    return record().data();
}

std::string AuthenticationManager::key() const {
    return record().get(LocalRecord::KEY).toText();
}

int AuthenticationManager::getNumSessions() const {
    return readCount(record().get("sessionCount"));
}

Value AuthenticationManager::lastServerData() const {
    return record().get("lastServerData");
}

void AuthenticationManager::setLastServerData(Value server) {
    record().set("lastServerData", std::move(server));
}

int AuthenticationManager::serverListIndex() const {
    return record().get("serverListIdx").toInt(1);
}

void AuthenticationManager::setServerListIndex(int index) {
    record().set("serverListIdx", index);
}

bool AuthenticationManager::isInFacebookCanvas() const {
    // Only the exact text `true` counts, so `1` or `TRUE` gives false. `kongregate` applies the
    // same test to its own global.
    return Globals::instance().getValue("canvas").textView() == "true";
}

bool AuthenticationManager::kongregate() const {
    return Globals::instance().getValue("kongregateFrame").textView() == "true";
}

} // namespace quellan
