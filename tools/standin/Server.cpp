/*
 * Runs one round behind two entrances: answer() for requests and receive() for frames of the event
 * channel. Both call catchUp() first, so that they act on a game that has reached the present, and
 * both work on the same realm. A connection counts as logged in while its player id is not 0;
 * logIn() and logOut() keep that id.
 */
#include "standin/Server.h"

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "standin/game/Chats.h"
#include "standin/game/Round.h"
#include "standin/game/Sessions.h"

namespace quellan::standin {

Server::Server(Map map, Clock clock, Options options, std::optional<State> saved)
    : mRealm(std::move(map), std::move(options)), mClock(std::move(clock)), mLastReading(mClock()) {
    if (!saved || saved->stage == Stage::Ended) {
        round::begin(mRealm, saved.value_or(State()));
    } else if (saved->mapFingerprint == mRealm.map.fingerprint()) {
        // Assigns the State part of the realm alone.
        static_cast<State&>(mRealm) = std::move(*saved);
    } else {
        throw std::runtime_error("the saved round was played on another map");
    }
}

Value Server::answer(Service service, const std::string& path, std::string_view token, std::string_view body) {
    catchUp();
    try {
        return {{"data", mRoutes.answer(mRealm, service, path, token, Value::parse(body).value_or(Value()))}};
    } catch (const Refusal& refusal) {
        return refusal.envelope();
    }
}

void Server::receive(int connectionId, std::string_view frame) {
    catchUp();
    Connection& connection = mRealm.channel.connections().at(connectionId);
    const Value envelope = Value::parse(frame).value_or(Value());
    const Event event{envelope["ev"].toInt()};
    if (event == Event::PING) {
        connection.send(event, envelope["data"]);
    } else if (event == Event::LOGIN) {
        logIn(connection, envelope["data"]["token"].textView());
    } else if (connection.playerId != 0) {
        try {
            // Reached by logged-in connections alone; other events from the rest are dropped.
            chats::receive(mRealm, connection, event, Params(envelope["data"]));
        } catch (const Refusal&) {
            // The channel has no way to tell of an error.
        }
    }
}

void Server::logIn(Connection& connection, std::string_view token) {
    const Player* player = sessions::findPlayer(mRealm, token);
    // Comes before the token is judged, so a failed login also ends the earlier one. It also sets
    // this connection's id to 0, which keeps the loop below from sending it away; the new id is
    // therefore set after the loop.
    logOut(connection);
    connection.send(Event::LOGIN, player != nullptr);
    if (!player) {
        return;
    }
    // One player, one client: the older is sent away.
    for (auto& [id, other] : mRealm.channel.connections()) {
        if (other.playerId == player->id) {
            other.send(Event::CLOSING_SOCKET, true);
            logOut(other);
        }
    }
    connection.playerId = player->id;
    chats::renewInvitations(mRealm, connection);
}

void Server::logOut(Connection& connection) {
    chats::leaveAll(mRealm, connection);
    connection.playerId = 0;
}

void Server::disconnect(int connectionId) {
    logOut(mRealm.channel.connections().at(connectionId));
    mRealm.channel.close(connectionId);
}

void Server::catchUp() {
    const double reading = mClock();
    // The new reading is stored even if the clock went back; that step is ignored and counting
    // resumes from there. From 10 to 12 at speed 60, the game advances 120 seconds.
    const double passed = reading - std::exchange(mLastReading, reading);
    if (passed > 0) {
        skip(passed * mRealm.options.speed);
    }
}

void Server::skip(double seconds) {
    round::advanceTo(mRealm, mRealm.now + seconds);
}

} // namespace quellan::standin
