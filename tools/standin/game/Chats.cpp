/*
 * Keeps the chats by name in realm.chats and passes their lines to the connections that follow
 * them. A connection holds the names it has subscribed to, while a chat holds its history, the
 * invited players and those who are behind. say() marks invited players who are not following as
 * behind, and subscribe() clears the mark and reports it as hasRead. Access follows from the
 * chat's name and is tested again at each push.
 */
#include "standin/game/Chats.h"

#include <algorithm>
#include <cstddef>
#include <iterator>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "support/Text.h"

namespace quellan::standin::chats {
namespace {

constexpr std::size_t MAX_NAME_LENGTH = 64;
constexpr std::string_view PRIVATE_PREFIX = "private_";
constexpr std::string_view GUILD_PREFIX = "guild-";

// The name says who may enter: "private_12_40" is for players 12 and 40, "guild-7" for the members
// of guild 7. A name with neither prefix is open to everybody.
bool mayEnter(const Player& player, std::string_view name) {
    if (name.starts_with(PRIVATE_PREFIX)) {
        const std::vector<std::string_view> ids = split(name.substr(PRIVATE_PREFIX.size()), "_");
        return ids.size() == 2 && std::ranges::count(ids, std::to_string(player.id)) > 0;
    }
    if (name.starts_with(GUILD_PREFIX)) {
        return player.guildId != 0 && name.substr(GUILD_PREFIX.size()) == std::to_string(player.guildId);
    }
    return true;
}

Value speakerRecord(const Player& player) {
    return {{"id", player.id}, {"name", player.name}};
}

Value lineRecord(Realm& realm, const ChatLine& line) {
    return {{"player", speakerRecord(realm.player(line.playerId))},
            {"msg", line.text},
            {"params", line.link},
            {"time", realm.wholeFromNow(line.sentAt)}};
}

/// Somebody who has been put out of a guild follows its chat no longer, even if the client never says so.
bool follows(Realm& realm, const Connection& connection, const std::string& name) {
    return connection.chats.contains(name) && mayEnter(realm.player(connection.playerId), name);
}

// A set, because a player with several connections counts once.
std::set<int> followers(Realm& realm, const std::string& name) {
    std::set<int> playerIds;
    for (const auto& [id, connection] : realm.channel.connections()) {
        if (follows(realm, connection, name)) {
            playerIds.insert(connection.playerId);
        }
    }
    return playerIds;
}

// Sends to each connection that follows, so a player with two of them gets the event on both.
void pushToFollowers(Realm& realm, const std::string& name, Event event, Value data) {
    data.set("chan", name);
    for (const auto& [id, connection] : realm.channel.connections()) {
        if (follows(realm, connection, name)) {
            connection.send(event, data);
        }
    }
}

void subscribe(Realm& realm, Connection& connection, const std::string& name) {
    const Player& player = realm.player(connection.playerId);
    // Done before the connection is added: the newcomer is not told of their own arrival, and the
    // others hear of it only if no other connection of this player follows already.
    if (!followers(realm, name).contains(player.id)) {
        pushToFollowers(realm, name, Event::CHAT_JOIN_CHANNEL, {{"player", speakerRecord(player)}});
    }
    // Has to come before the list of those present, which includes the player.
    connection.chats.insert(name);

    Chat& chat = realm.chats[name];
    Value history = Value::array();
    for (const ChatLine& line : chat.history) {
        history.push(lineRecord(realm, line));
    }
    Value present;
    for (const int id : followers(realm, name)) {
        present.push(speakerRecord(realm.player(id)));
    }
    // Taking the mark away also tells whether it was there: one removed means that lines were
    // missed.
    const bool hasRead = chat.behind.erase(player.id) == 0;
    connection.send(Event::CHAT_SUBSCRIBE,
                    {{"chan", name}, {"history", history}, {"players", present}, {"hasRead", hasRead}});
}

void leave(Realm& realm, Connection& connection, const std::string& name) {
    // The others are told only when the player's last connection leaves. One that never followed
    // the chat causes no event.
    if (connection.chats.erase(name) > 0 && !followers(realm, name).contains(connection.playerId)) {
        pushToFollowers(realm, name, Event::CHAT_LEAVE_CHANNEL,
                        {{"player", speakerRecord(realm.player(connection.playerId))}});
    }
}

void invite(Realm& realm, const std::string& name, const Player& guest) {
    require(name.starts_with(PRIVATE_PREFIX) && mayEnter(guest, name), Error::NOT_ALLOWED, "the chat is not theirs");
    // The invitation stands even if the guest follows the chat now. It is what say() and
    // renewInvitations() go by once they are gone.
    realm.chats[name].invited.insert(guest.id);
    if (!followers(realm, name).contains(guest.id)) {
        realm.channel.push(guest.id, Event::CHAT_CHANNEL_INVITATION, {{"chan", name}});
    }
}

} // namespace

void receive(Realm& realm, Connection& connection, Event event, const Params& data) {
    const std::string name = data.text("chan", MAX_NAME_LENGTH);
    // Handled before the test of access, so that a player who has lost access can still leave.
    if (event == Event::CHAT_LEAVE_CHANNEL) {
        leave(realm, connection, name);
        return;
    }
    require(mayEnter(realm.player(connection.playerId), name), Error::NOT_ALLOWED, "the chat is closed");
    if (event == Event::CHAT_SUBSCRIBE) {
        subscribe(realm, connection, name);
    } else if (event == Event::CHAT_MESSAGE) {
        // Anything but an object is dropped in favour of null.
        const Value link = data["params"].isObject() ? data["params"] : nullptr;
        say(realm, name,
            {.playerId = connection.playerId, .text = data.optionalText("msg", std::string::npos), .link = link});
    } else if (event == Event::CHAT_ADD_SUBSCRIBER) {
        invite(realm, name, realm.player(data.number("playerId")));
    } else if (event == Event::CHAT_REMOVE_SUBSCRIBER) {
        // Ends the invitation only; a connection that follows the chat goes on following it.
        realm.chats[name].invited.erase(data.number("playerId"));
    }
}

void say(Realm& realm, const std::string& name, ChatLine line) {
    Chat& chat = realm.chats[name];
    // The time is set here, whatever the caller has put in.
    line.sentAt = realm.now;
    chat.history.push_back(line);
    // One line comes in per call, so taking out the oldest one is enough to keep to the length.
    if (std::ssize(chat.history) > realm.tables.setting("chat", "historyLength")) {
        chat.history.erase(chat.history.begin());
    }
    // Both sides have to be sorted, as sets are. With 3 and 8 invited and only 8 following, 3 is
    // now behind.
    std::ranges::set_difference(chat.invited, followers(realm, name), std::inserter(chat.behind, chat.behind.end()));
    pushToFollowers(realm, name, Event::CHAT_MESSAGE, lineRecord(realm, line));
}

void renewInvitations(Realm& realm, const Connection& connection) {
    for (const auto& [name, chat] : realm.chats) {
        if (chat.invited.contains(connection.playerId)) {
            connection.send(Event::CHAT_CHANNEL_INVITATION, {{"chan", name}});
        }
    }
}

void leaveAll(Realm& realm, Connection& connection) {
    // Goes through a copy, because leave() removes names from the connection's own set.
    for (const std::string& name : std::set(connection.chats)) {
        leave(realm, connection, name);
    }
}

} // namespace quellan::standin::chats
