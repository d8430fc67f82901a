/*
 * Keeps friendships as entries in each player's friends map, under the other's id. A request
 * writes REQUESTED on the asker's side alone, confirm writes CONFIRMED on both sides, and part
 * erases both. hasAsked and areFriends read just the first player's map, so the order of the
 * arguments matters for a request.
 */
#include "standin/game/Friends.h"

#include <fmt/core.h>

#include "standin/game/Newsfeed.h"

namespace quellan::standin::friends {
namespace {

void tell(Realm& realm, const Player& receiver, News kind, const Player& sender) {
    newsfeed::send(realm, receiver.id, {.kind = kind, .from = sender.id, .vars = Value::array({sender.id})});
}

Value list(Realm&, Player& player, const Params&) {
    Value relations = Value::array();
    for (const auto& [id, status] : player.friends) {
        relations.push({{"playerId", id}, {"status", status}, {"onServer", true}});
    }
    return {{"friends", relations}};
}

Value ask(Realm& realm, Player& player, const Params& params) {
    Player& other = realm.player(params.number("playerId"));
    require(other.id != player.id, Error::NOT_ALLOWED, "a friend is somebody else");
    // Either status blocks a new request, but only on the own side: a player may still ask
    // somebody who has already asked them.
    require(!player.friends.contains(other.id), Error::ENTITY_ALREADY_EXISTS, "that was asked already");
    player.friends[other.id] = Friendship::REQUESTED;
    tell(realm, other, News::FRIEND_REQUEST, player);
    return true;
}

Value accept(Realm& realm, Player& player, const Params& params) {
    Player& asker = realm.player(params.number("playerId"));
    require(hasAsked(asker, player), Error::ENTITY_NOT_FOUND, "there is no such request");
    confirm(realm, player, asker);
    return true;
}

Value part(Realm& realm, Player& player, const Params& params) {
    Player& other = realm.player(params.number("playerId"));
    require(player.friends.contains(other.id), Error::ENTITY_NOT_FOUND, "there is no such friend");
    player.friends.erase(other.id);
    // The other side has an entry if it has confirmed or has asked as well. Taking back a
    // one-sided request therefore sends no news.
    if (other.friends.erase(player.id) > 0) {
        tell(realm, other, News::FRIEND_UNFRIEND, player);
    }
    return true;
}

Value invitationLink(Realm& realm, Player& player, const Params&) {
    return {{"link", fmt::format("{}/pages/invite?u={}", realm.options.gameUrl, player.accountId)}};
}

} // namespace

bool hasAsked(const Player& asker, const Player& other) {
    return asker.friends.contains(other.id) && asker.friends.at(other.id) == Friendship::REQUESTED;
}

bool areFriends(const Player& one, const Player& other) {
    return one.friends.contains(other.id) && one.friends.at(other.id) == Friendship::CONFIRMED;
}

// Does not look for a request itself; accept does that first. Entries that are missing are
// created, and older ones overwritten.
void confirm(Realm& realm, Player& confirmer, Player& asker) {
    confirmer.friends[asker.id] = asker.friends[confirmer.id] = Friendship::CONFIRMED;
    tell(realm, asker, News::FRIEND_CONFIRM, confirmer);
}

void addRoutes(Routes& routes) {
    routes.add("friends/list", list);
    routes.add("friends/request", ask);
    routes.add("friends/confirm", accept);
    routes.add("friends/unfriend", part);
    routes.add("friends/reflink", invitationLink);
}

} // namespace quellan::standin::friends
