#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "enums/PlayerResourceType.h"
#include "harness/FakeServer.h"
#include "standin/Options.h"

namespace quellan::standin {
class Server;
struct Realm;
} // namespace quellan::standin

namespace quellan::test {

/// A `FakeServer` behind which the stand-in plays on the baked map (docs/protocol.md), in step with the `FakeClock`.
/// Scripts come first: `fail`, `makeUnreachable` (drops), `hold` and `delay` disturb a path, and `forget` mends it.
/// `setLatency`, `holdAnswers` and `loseAnswers` put a real network in between.
///
///     server.setResource(PlayerResourceType::MONEY, 1e6);
///     const int ada = server.addPlayer("Adele");
///     server.callAs(ada, "friends/request", {{"playerId", server.playerId()}});
///     game.settle();   // what the cheats push arrives with the next frame
class StandinLink : public FakeServer {
public:
    explicit StandinLink(const standin::Options& options = {});
    ~StandinLink() override;

    /// Holds the path's requests until so much of the client's time has passed. For late answers, see `setLatency`.
    void delay(const std::string& path, std::uint32_t milliseconds);

    /// The player whom the client has last started or logged in as. Throws while there is none.
    int playerId() const;

    // Cheats for that player.
    double resource(PlayerResourceType type);
    void setResource(PlayerResourceType type, double amount);
    void giveItem(int itemId);
    void givePlus(double days = 10);
    /// Every tech of every era.
    void researchAll();
    /// Any type, parked at home; gives its id. A client that is in the game sees it when it next fetches its fleet.
    int addTransporter(int type = 1);
    /// From 0 to 1.
    void setCondition(int transporterId, double condition);

    // Cheats for the round.
    void setEra(int era);
    void startEndgame();
    void endRound();
    /// Lets time pass on the server alone.
    void skip(double seconds);
    void announce(const std::string& text);

    // Acting as somebody else. The neighbours agree to what they are asked within a minute; an added player never acts.
    std::vector<int> neighbourIds();
    /// A registered player, who can log in with the name and `PASSWORD`; gives the id.
    int addPlayer(const std::string& name, int colonyId = 1);
    static constexpr const char* PASSWORD = "correct horse";
    /// Asks the game server as any player, the client's own too, and gives the data. Throws when it refuses.
    Value callAs(int player, const std::string& path, const Value& params = Value::object());
    /// Sends a frame on an event channel of the player's own, which is opened on first use. For the client's own
    /// player that is a login elsewhere, which ends the client.
    void sendAs(int player, SocketEvent event, const Value& data);
    /// The player enters the chat and says a line.
    void chatAs(int player, const std::string& channel, const std::string& text);
    /// What has come in on that player's event channel.
    const std::vector<Value>& framesTo(int player) { return mSeats[player].frames; }

    /// The whole state, for all else (include "standin/game/Realm.h").
    standin::Realm& realm();

    /// The processor time that the stand-in has taken to answer and to keep up, for benchmarks to leave out.
    double busySeconds() const { return mBusySeconds; }

    /// Stops the stand-in, and starts another from its saved state. The event channel is cut.
    void restart();

    void poll() override;

protected:
    /// The way of each request without a script to the stand-in, and of each event to the client.
    virtual platform::HttpResponse pass(const Request& request);
    virtual void relay(const std::string& frame);
    /// The event channel's; each has a number of its own, and 0 stands for none.
    int connection() const { return mConnection; }

private:
    /// The session of a player for whom a test acts.
    struct Seat {
        std::string token;
        int connection = 0;
        std::vector<Value> frames;
    };

    double readClock();
    void followSocket(bool open);
    Seat& seatOf(int player);

    double mSeconds = 0;
    double mBusySeconds = 0;
    std::int64_t mLastReading = 0;
    std::unique_ptr<standin::Server> mServer;
    int mConnection = 0;
    int mPlayerId = 0;
    std::map<int, Seat> mSeats;
    std::map<std::string, double> mDelayedUntil;
};

} // namespace quellan::test
