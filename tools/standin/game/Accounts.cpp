/*
 * Answers the account requests: creating an anonymous account, logging in, and registering by
 * address or by an identity from elsewhere. Registering never makes an account; it fills in the
 * unregistered one that the request's token belongs to. Logging in, creating and registering all
 * end in welcome(), which opens a session and hands out its token. The accounts live in
 * realm.accounts, which findBy() searches by whichever field is wanted.
 */
#include "standin/game/Accounts.h"

#include <cstddef>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "standin/game/Players.h"
#include "standin/game/Sessions.h"
#include "standin/wire/Secrets.h"
#include "support/Log.h"
#include "support/Text.h"

namespace quellan::standin::accounts {
namespace {

constexpr std::size_t MIN_NAME_LENGTH = 3;
constexpr std::size_t MAX_NAME_LENGTH = 16;

// Goes through all accounts and compares without regard to case. An empty text finds nobody;
// otherwise it would match the accounts that have no address or identity yet.
Account* findBy(Realm& realm, std::string Account::*field, std::string_view wanted) {
    for (auto& [id, account] : realm.accounts) {
        if (!wanted.empty() && toLowerCase(account.*field) == toLowerCase(wanted)) {
            return &account;
        }
    }
    return nullptr;
}

// Accounts and players share one space of names, so a name has to be unused by both.
bool isNameFree(Realm& realm, std::string_view name) {
    return !findBy(realm, &Account::name, name) && !players::findByName(realm, name);
}

// A rough check of the shape: one @ with something before it, a dot somewhere after it, and no
// space.
bool isEmailAddress(std::string_view text) {
    const std::vector<std::string_view> halves = split(text, "@");
    return halves.size() == 2 && !halves[0].empty() && contains(halves[1], ".") && !contains(text, " ");
}

// Each call opens another session, so this belongs at the end of a handler, after everything that
// may refuse.
Value welcome(Realm& realm, const Account& account) {
    return {{"_id", account.id},
            {"name", account.name},
            {"token", sessions::open(realm, {.accountId = account.id})},
            {"fbId", account.socialId},
            {"isRegistered", account.registered}};
}

// Finds the account of the session and refuses one that is registered, so a second registration
// can't replace the name or identity of the first.
Account& unregisteredAccount(Realm& realm, std::string_view token) {
    Account& account = sessions::requireAccount(realm, token);
    require(!account.registered, Error::USER_ALREADY_EXISTS, "the account is registered already");
    return account;
}

Value createAnonymous(Realm& realm, const Params& params, std::string_view) {
    const std::string password = params.text("password");
    Account& account = create(realm);
    // Here the password goes through wireDigest() first. registerByEmail() passes what it receives
    // straight to protect(), because there the client has made the digest already.
    account.passwordHash = secrets::protect(secrets::wireDigest(password));
    return welcome(realm, account);
}

Value logIn(Realm& realm, const Params& params, std::string_view) {
    const std::string name = params.text("emailOrName");
    // An @ marks an address. This is clear-cut because registerByEmail() accepts no name with an @
    // in it.
    const Account* account = findBy(realm, contains(name, "@") ? &Account::email : &Account::name, name);
    // An unknown name and a wrong password get the same answer. The account is tested first, since
    // it may be null.
    require(account && secrets::matches(params.text("password"), account->passwordHash), Error::WRONG_CREDENTIALS,
            "the name or the password is wrong");
    return welcome(realm, *account);
}

Value check(Realm& realm, const Params& params, std::string_view) {
    // True means free. Whether the address or the name is well formed is not looked at here.
    return {{"email", !findBy(realm, &Account::email, params.text("email"))},
            {"name", isNameFree(realm, params.text("username"))}};
}

Value registerByEmail(Realm& realm, const Params& params, std::string_view token) {
    Account& account = unregisteredAccount(realm, token);
    const std::string name = params.text("username", MAX_NAME_LENGTH);
    const std::string email = params.text("email");
    const std::string digest = params.text("password");
    // This refusal also carries the field that is wrong, unlike the others here.
    if (!isEmailAddress(email)) {
        throw Refusal(Error::WRONG_PARAMS, "that is no e-mail address", {{"email", "error.email"}});
    }
    require(characterCount(name) >= MIN_NAME_LENGTH && !contains(name, "@"), Error::WRONG_PARAMS, "that is no name");
    require(isNameFree(realm, name) && !findBy(realm, &Account::email, email), Error::USER_ALREADY_EXISTS,
            "the name or the address is taken");
    // Nothing is written before all checks have passed, so a refused registration leaves the
    // account as it was.
    account.name = name;
    account.email = email;
    account.passwordHash = secrets::protect(digest);
    account.registered = true;
    return welcome(realm, account);
}

Value verifyToken(Realm& realm, const Params& params, std::string_view) {
    // The token to verify is a parameter of the request, not the one that the handler is given as
    // its last argument. The answer holds the token of a new session.
    return welcome(realm, sessions::requireAccount(realm, params.text("token")));
}

std::string socialIdOf(const Params& params) {
    // Read as optional so that a missing token is refused with the code for a bad social token.
    const std::string token = params.optionalText("token");
    require(!token.empty(), Error::INVALID_FB_TOKEN, "the social network's token is missing");
    // The fingerprint serves as the identity: the same token leads to the same account again.
    return secrets::fingerprint(token);
}

std::string gameCenterIdOf(const Params& params) {
    return secrets::fingerprint(params.text("identifier"));
}

Value logInByIdentity(Realm& realm, std::string Account::*field, const std::string& identity) {
    const Account* account = findBy(realm, field, identity);
    require(account, Error::ENTITY_NOT_FOUND, "no account has this identity");
    return welcome(realm, *account);
}

// Sets nothing but the identity and the registered mark; the account keeps the name it was created
// with.
Value registerByIdentity(Realm& realm, std::string_view token, std::string Account::*field, std::string identity) {
    Account& account = unregisteredAccount(realm, token);
    require(!findBy(realm, field, identity), Error::USER_ALREADY_EXISTS, "another account has this identity");
    account.*field = std::move(identity);
    account.registered = true;
    return welcome(realm, account);
}

Value logInSocially(Realm& realm, const Params& params, std::string_view) {
    return logInByIdentity(realm, &Account::socialId, socialIdOf(params)).set("fbToken", params["token"]);
}

Value registerSocially(Realm& realm, const Params& params, std::string_view token) {
    return registerByIdentity(realm, token, &Account::socialId, socialIdOf(params)).set("fbToken", params["token"]);
}

Value logInByGameCenter(Realm& realm, const Params& params, std::string_view) {
    return logInByIdentity(realm, &Account::gameCenterId, gameCenterIdOf(params));
}

Value registerByGameCenter(Realm& realm, const Params& params, std::string_view token) {
    return registerByIdentity(realm, token, &Account::gameCenterId, gameCenterIdOf(params));
}

Value takeSupportRequest(Realm&, const Params& params, std::string_view) {
    // Both results are dropped: the calls serve only to have the parameters checked.
    params.text("email");
    params.text("message");
    // Written as JSON, so a line break in the title is escaped and the entry stays on one line.
    logInfo("Support request: {}", Value(params.text("title")).toJson());
    return true;
}

} // namespace

Account& create(Realm& realm) {
    const int id = realm.newId();
    // The reference is to the entry in the realm, so what callers set on it is kept.
    return realm.accounts[id] = {.id = id, .name = players::defaultName(id)};
}

// Handlers of open routes get the token as text instead of a player, and look up the account
// themselves where they need one.
void addRoutes(Routes& routes) {
    routes.addOpen(Service::Account, "user/create", createAnonymous);
    routes.addOpen(Service::Account, "user/login", logIn);
    routes.addOpen(Service::Account, "user/check", check);
    routes.addOpen(Service::Account, "user/register", registerByEmail);
    routes.addOpen(Service::Account, "user/verify/token", verifyToken);
    routes.addOpen(Service::Account, "user/facebook/login", logInSocially);
    routes.addOpen(Service::Account, "user/facebook/register", registerSocially);
    routes.addOpen(Service::Account, "user/gamecenter/login", logInByGameCenter);
    routes.addOpen(Service::Account, "user/gamecenter/register", registerByGameCenter);
    routes.addOpen(Service::Account, "support/request", takeSupportRequest);
}

} // namespace quellan::standin::accounts
