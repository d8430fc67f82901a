/*
 * Keeps the open connections by id and sends each event to those whose player matches. Sending
 * happens while the map is being iterated, so a sender that opened or closed connections would
 * disturb the loop.
 */
#include "standin/wire/EventChannel.h"

#include <algorithm>
#include <utility>

namespace quellan::standin {

int EventChannel::open(Connection::Sender sender) {
    // Ids start at 1 and are not reused after a close.
    mConnections[++mLastId].sender = std::move(sender);
    return mLastId;
}

bool EventChannel::isOnline(int playerId) const {
    return std::ranges::any_of(mConnections, [&](const auto& entry) { return entry.second.playerId == playerId; });
}

void EventChannel::push(int playerId, Event event, const Value& data) const {
    for (const auto& [id, connection] : mConnections) {
        if (connection.playerId == playerId) {
            connection.send(event, data);
        }
    }
}

void EventChannel::pushToAll(Event event, const Value& data) const {
    for (const auto& [id, connection] : mConnections) {
        // Skips clients that have not logged in.
        if (connection.playerId != 0) {
            connection.send(event, data);
        }
    }
}

} // namespace quellan::standin
