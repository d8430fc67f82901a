/*
 * Keeps an inbox for each player and lists it to its owner. Mail from players, guild news and news
 * to all pass through send, which stores one copy per receiver, gives it an id and a time, and
 * tells the receiver's channel. Inboxes are in order of sending, and both the listing and the
 * removal of old messages rely on that.
 */
#include "standin/game/Newsfeed.h"

#include <cstddef>
#include <utility>
#include <vector>

namespace quellan::standin::newsfeed {
namespace {

constexpr std::size_t INBOX_SIZE = 200;
constexpr int KINDS_PER_MAIN_TYPE = 100;

Value list(Realm& realm, Player& player, const Params& params) {
    const int maxAge = params.number("seconds");
    const std::size_t count = params.number("count");
    const std::vector<Message>& inbox = realm.inboxes[player.id];
    Value records = Value::array();
    // Runs from the newest message backwards and stops once it has enough.
    for (auto message = inbox.rbegin(); message != inbox.rend() && records.size() < count; ++message) {
        // The time is relative to now and negative for the past: a message sent 30 seconds ago has
        // -30, and passes if maxAge is 30 or more.
        if (const int sent = realm.wholeFromNow(message->sentAt); -sent <= maxAge) {
            // The kind holds both types in one number: 203 would be main type 2 and subtype 3.
            records.push({{"id", message->id},
                          {"mainType", static_cast<int>(message->kind) / KINDS_PER_MAIN_TYPE},
                          {"subType", static_cast<int>(message->kind) % KINDS_PER_MAIN_TYPE},
                          {"from", message->from},
                          {"to", player.id},
                          {"text", message->text},
                          {"textVars", message->vars},
                          {"sent", sent}});
        }
    }
    return records;
}

Value write(Realm& realm, Player& player, const Params& params) {
    send(realm, params.number("to"), {.kind = News::MAIL, .from = player.id, .text = params.text("text")});
    return true;
}

} // namespace

void send(Realm& realm, int playerId, Message message) {
    // Neighbours read no news, so nothing is stored for them.
    if (realm.player(playerId).isNeighbour) {
        return;
    }
    std::vector<Message>& inbox = realm.inboxes[playerId];
    // A full inbox loses its first message, the oldest, and so stays at 200.
    if (inbox.size() == INBOX_SIZE) {
        inbox.erase(inbox.begin());
    }
    // Id and time are set here for each copy, whatever the caller put in.
    message.id = realm.newId();
    message.sentAt = realm.now;
    inbox.push_back(std::move(message));
    realm.channel.push(playerId, Event::MESSAGE);
}

void sendToGuild(Realm& realm, int guildId, const Message& message) {
    for (const Player* member : realm.membersOf(guildId)) {
        send(realm, member->id, message);
    }
}

void sendToAll(Realm& realm, const Message& message) {
    for (const auto& [id, player] : realm.players) {
        send(realm, id, message);
    }
}

void addRoutes(Routes& routes) {
    routes.add("message/player", list);
    routes.add("message/write", write);
}

} // namespace quellan::standin::newsfeed
