/*
 * Issues tokens and turns them back into players and accounts. A session stands for either a
 * player or an account, and `findPlayer` and `findAccount` cross from one to the other through the
 * ids that `link` sets on both. Each way into the game ends in `welcome`, which tells the client
 * its token, its user and its player.
 */
#include "standin/game/Sessions.h"

#include <string>
#include <string_view>

#include "standin/game/Players.h"
#include "standin/wire/Secrets.h"

namespace quellan::standin::sessions {
namespace {

// Sessions are stored under the fingerprint of their token, so the token has to go through the
// same function here as in `open`. An unknown one gives an empty session, which the callers read
// as standing for nobody.
Session findSession(const Realm& realm, std::string_view token) {
    const auto found = realm.sessions.find(secrets::fingerprint(token));
    return found == realm.sessions.end() ? Session() : found->second;
}

// Both ids have to change together, since `findAccount` follows one and `findPlayer` the other.
// The player takes on the account's name.
void link(Account& account, Player& player) {
    account.playerId = player.id;
    player.accountId = account.id;
    player.name = account.name;
}

Value welcome(Realm& realm, Player& player, std::string_view token) {
    const Account account = player.accountId != 0 ? realm.accounts.at(player.accountId) : Account();
    const Value user = {{"token", token},   {"name", player.name},      {"playerId", player.id},
                        {"id", account.id}, {"fbId", account.socialId}, {"isRegistered", account.registered}};
    return {{"user", user}, {"player", players::record(realm, player)}};
}

Value welcomeWithNewToken(Realm& realm, Player& player) {
    return welcome(realm, player, open(realm, {.playerId = player.id}));
}

Player& settle(Realm& realm, const Params& params) {
    require(realm.stage == Stage::Eras, Error::NOT_ALLOWED, "the round takes no new players");
    return players::create(realm, params.number("locationId"));
}

Value startAsGuest(Realm& realm, const Params& params, std::string_view) {
    return welcomeWithNewToken(realm, settle(realm, params));
}

// An account that already plays gets its player back, even in the endgame, when `settle` would
// refuse a new one. Asking twice thus founds no second player.
Value startWithAccount(Realm& realm, const Params& params, std::string_view) {
    Account& account = requireAccount(realm, params.text("token"));
    if (account.playerId == 0) {
        link(account, settle(realm, params));
    }
    return welcomeWithNewToken(realm, realm.player(account.playerId));
}

Value logIn(Realm& realm, const Params& params, std::string_view) {
    const std::string token = params.text("token");
    // An account without a player has the id 0 here, which `realm.player` refuses.
    if (params["useAccount"].truthy()) {
        return welcomeWithNewToken(realm, realm.player(requireAccount(realm, token).playerId));
    }
    Player* player = findPlayer(realm, token);
    require(player, Error::UNAUTHORIZED, "the token is not valid");
    // Without `useAccount` the client keeps the token it sent, and no session is added.
    return welcome(realm, *player, token);
}

Value linkToAccount(Realm& realm, const Params& params, std::string_view) {
    Account& account = requireAccount(realm, params.text("accountToken"));
    Player* player = findPlayer(realm, params.text("currentToken"));
    require(player, Error::UNAUTHORIZED, "the token is not valid");
    // The client repeats this request until it hears the answer, so the same link may be asked for again.
    const bool bothFree = account.playerId == 0 && player->accountId == 0;
    // If account 7 is linked to player 12, asking for that pair again passes and writes the same
    // ids; asking for 7 with player 15, or for 12 with another account, is refused.
    require(bothFree || account.playerId == player->id, Error::USER_ALREADY_EXISTS, "one of the two is taken");
    link(account, *player);
    return welcomeWithNewToken(realm, *player);
}

} // namespace

// The returned text is the only copy of the token, as the realm keeps just its fingerprint.
// Earlier sessions stay valid.
std::string open(Realm& realm, Session session) {
    std::string token = secrets::randomText();
    realm.sessions[secrets::fingerprint(token)] = session;
    return token;
}

Account* findAccount(Realm& realm, std::string_view token) {
    const Session session = findSession(realm, token);
    const int id = session.playerId != 0 ? realm.player(session.playerId).accountId : session.accountId;
    return id != 0 ? &realm.accounts.at(id) : nullptr;
}

// The mirror image of `findAccount`. An account's session follows the account to its present
// player, so it goes on working when the account gets a new one in the next round. `at` relies on
// `takeAccounts` dropping the sessions whose account is gone.
Player* findPlayer(Realm& realm, std::string_view token) {
    const Session session = findSession(realm, token);
    const int id = session.accountId != 0 ? realm.accounts.at(session.accountId).playerId : session.playerId;
    return id != 0 ? &realm.player(id) : nullptr;
}

Account& requireAccount(Realm& realm, std::string_view token) {
    Account* account = findAccount(realm, token);
    require(account, Error::UNAUTHORIZED, "the token is not valid");
    return *account;
}

void addRoutes(Routes& routes) {
    routes.addOpen(Service::Game, "user/start/anon", startAsGuest);
    routes.addOpen(Service::Game, "user/start/user", startWithAccount);
    routes.addOpen(Service::Game, "user/login", logIn);
    routes.addOpen(Service::Game, "user/register", linkToAccount);
}

} // namespace quellan::standin::sessions
