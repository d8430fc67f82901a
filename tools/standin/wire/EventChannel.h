#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>

#include "standin/wire/Codes.h"
#include "support/Value.h"

namespace quellan::standin {

/// One client on the event channel.
struct Connection {
    using Sender = std::function<void(const std::string& frame)>;

    /// Must not call back into the server.
    Sender sender;
    /// 0 until the login.
    int playerId = 0;
    std::set<std::string> chats;

    void send(Event event, const Value& data) const { sender(Value{{"ev", event}, {"data", data}}.toJson()); }
};

/// The open connections of the event channel. What is pushed to a player who has none is dropped.
class EventChannel {
public:
    /// Gives the connection's id.
    int open(Connection::Sender sender);
    void close(int id) { mConnections.erase(id); }
    std::map<int, Connection>& connections() { return mConnections; }

    bool isOnline(int playerId) const;
    void push(int playerId, Event event, const Value& data = true) const;
    void pushToAll(Event event, const Value& data = true) const;

private:
    std::map<int, Connection> mConnections;
    int mLastId = 0;
};

} // namespace quellan::standin
