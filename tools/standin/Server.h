#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "standin/game/Routes.h"

namespace quellan::standin {

/// The master, account and game server of one round, without sockets and without a thread of its own. Each entry
/// first brings the game up to the clock's time.
class Server {
public:
    /// Seconds since any fixed moment.
    using Clock = std::function<double()>;

    /// Goes on with the saved round, which has to be one of this map, or else begins a new one.
    Server(Map map, Clock clock, Options options = {}, std::optional<State> saved = {});

    /// The envelope, with `data` or `error`, that answers a request.
    Value answer(Service service, const std::string& path, std::string_view token, std::string_view body);

    // The event channel.
    int connect(Connection::Sender sender) { return mRealm.channel.open(std::move(sender)); }
    void receive(int connectionId, std::string_view frame);
    void disconnect(int connectionId);

    /// Call it often: it pushes the events that have fallen due.
    void catchUp();
    /// Lets game time pass that the clock does not see.
    void skip(double seconds);

    Realm& realm() { return mRealm; }
    const Routes& routes() const { return mRoutes; }

private:
    void logIn(Connection& connection, std::string_view token);
    void logOut(Connection& connection);

    Realm mRealm;
    Routes mRoutes;
    Clock mClock;
    double mLastReading;
};

} // namespace quellan::standin
