/*
 * Serves the client under test from a game server in the same process. Requests go through pass()
 * to a standin::Server, whose answer returns as JSON; socket frames enter by receive() and leave
 * by relay(). The server's time is mSeconds, which moves on when readClock() is called. The cheats
 * work on the state through realm(), which first brings it up to date, while callAs() and sendAs()
 * speak for other players directly to the server, with the token and connection kept in that
 * player's Seat.
 */
#include "harness/app/StandinLink.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "harness/FakeClock.h"
#include "harness/ProcessorTimer.h"
#include "platform/Files.h"
#include "standin/Server.h"
#include "standin/game/Accounts.h"
#include "standin/game/Fleet.h"
#include "standin/game/Inventory.h"
#include "standin/game/Newsfeed.h"
#include "standin/game/Players.h"
#include "standin/game/Round.h"
#include "standin/game/Sessions.h"
#include "standin/game/Shop.h"
#include "standin/game/Wallet.h"
#include "standin/state/StateFile.h"
#include "standin/wire/Secrets.h"
#include "system/config/Deployment.h"

namespace quellan::test {

using standin::Service;

namespace {

constexpr double MS_PER_SECOND = 1000;

// Loaded on the first call and then shared by every server that a link builds, so a restart
// doesn't read the map again.
const standin::Map& bakedMap() {
    static const standin::Map MAP = standin::Map::load(platform::executableFolder() + "/../assets");
    return MAP;
}

// Goes by the prefix of the address, the master's first. An address that matches neither prefix
// counts as the game server's.
Service serviceAt(std::string_view url) {
    if (url.starts_with(deployment().masterUrl)) {
        return Service::Master;
    }
    return url.starts_with(deployment().accountUrl) ? Service::Account : Service::Game;
}

} // namespace

// The callbacks capture this, so the link has to stay where it was built. The server gets its
// clock while it is being constructed, which is why mSeconds and mLastReading are declared before
// mServer and already hold their zeros.
StandinLink::StandinLink(const standin::Options& options)
    : mServer(std::make_unique<standin::Server>(
          bakedMap(), [this] { return readClock(); }, options)) {
    respondToOthers([this](const Request& request) { return pass(request); });
    onSocketChange([this](bool open) { followSocket(open); });
    onFrame([this](const std::string& text) { mServer->receive(mConnection, text); });
}

// Defined here because the header only declares standin::Server, and the unique_ptr needs the
// whole type to delete it.
StandinLink::~StandinLink() = default;

double StandinLink::readClock() {
    // The link outlives the fake clock of a client, and the next client's starts at 0 again.
    if (const auto* clock = dynamic_cast<const FakeClock*>(&platform::Clock::current())) {
        const std::int64_t reading = clock->milliseconds();
        // Adds only what has passed since the last reading, and nothing when the clock has gone
        // back. After a reading of 5000, a new clock's 16 adds 0 and becomes the last reading; its
        // 32 then adds 0.016 seconds.
        mSeconds += (reading - std::min(reading, mLastReading)) / MS_PER_SECOND;
        mLastReading = reading;
    }
    return mSeconds;
}

platform::HttpResponse StandinLink::pass(const Request& request) {
    const ProcessorTimer timer(mBusySeconds);
    const Value answer = mServer->answer(serviceAt(request.http.url), request.path, request.token, request.http.body);
    // The current id is the fallback, so an answer that names no player leaves the known one in
    // place.
    mPlayerId = answer["data"]["user"]["playerId"].toInt(mPlayerId);
    return {.body = answer.toJson()};
}

void StandinLink::followSocket(bool open) {
    if (mConnection != 0) {
        // The exchange sets mConnection to 0 before disconnect() runs, so the number of a closed
        // connection is never used again.
        mServer->disconnect(std::exchange(mConnection, 0));
    }
    if (open) {
        mConnection = mServer->connect([this](const std::string& frame) { relay(frame); });
    }
}

void StandinLink::relay(const std::string& frame) {
    // The server may still send while the client's socket is closed; such a frame is dropped, not
    // kept for later.
    if (socketOpen()) {
        pushFrame({platform::WebSocketReport::Kind::Text, frame});
    }
}

void StandinLink::restart() {
    dropSocket();
    // The connection numbers belong to the server that is about to go. seatOf() and sendAs() open
    // new sessions and connections when a player is next used.
    mSeats.clear();
    const standin::Realm& stopped = realm();
    // The new server is built completely before the assignment destroys the old one, so the
    // reference to the old realm holds while its options and state are read. The state passes
    // through its text form, so only what that form keeps survives.
    mServer = std::make_unique<standin::Server>(
        bakedMap(), [this] { return readClock(); }, stopped.options,
        standin::stateFromText(standin::stateToText(stopped)));
}

void StandinLink::poll() {
    {
        // The block ends the timer right after catchUp(), which keeps the rest of the poll out of
        // mBusySeconds.
        const ProcessorTimer timer(mBusySeconds);
        mServer->catchUp();
    }
    // Each due path is released and its entry erased in the same pass, so it is released only
    // once.
    std::erase_if(mDelayedUntil, [this](const auto& entry) {
        const bool due = entry.second <= mSeconds;
        if (due) {
            release(entry.first);
        }
        return due;
    });
    FakeServer::poll();
}

void StandinLink::delay(const std::string& path, std::uint32_t milliseconds) {
    hold(path);
    // With the link's time at 20 seconds, a delay of 1500 gives 21.5. Delaying the same path again
    // replaces the earlier time.
    mDelayedUntil[path] = readClock() + milliseconds / MS_PER_SECOND;
}

int StandinLink::playerId() const {
    if (mPlayerId == 0) {
        throw std::logic_error("The client has no player yet");
    }
    return mPlayerId;
}

standin::Realm& StandinLink::realm() {
    mServer->catchUp();
    return mServer->realm();
}

double StandinLink::resource(PlayerResourceType type) {
    return realm().player(playerId()).amount(standin::Resource{enumValue(type)});
}

void StandinLink::setResource(PlayerResourceType type, double amount) {
    standin::wallet::set(realm(), realm().player(playerId()), standin::Resource{enumValue(type)}, amount);
    // Changing the wallet is not enough for the client to hear of it; the record is pushed as
    // well.
    standin::players::pushRecord(realm(), realm().player(playerId()));
}

void StandinLink::giveItem(int itemId) {
    standin::inventory::give(realm(), realm().player(playerId()), itemId);
    standin::players::pushRecord(realm(), realm().player(playerId()));
}

void StandinLink::givePlus(double days) {
    standin::shop::extendPlus(realm(), realm().player(playerId()), days * standin::DAY);
}

void StandinLink::researchAll() {
    for (const auto& [id, tech] : realm().tables.techs()) {
        // Sets the points to the full number that the tech asks for. Nothing is pushed to the
        // client here.
        realm().player(playerId()).techs[id] = tech["points"].toInt();
    }
}

int StandinLink::addTransporter(int type) {
    const standin::Player& owner = realm().player(playerId());
    return standin::fleet::add(realm(), owner, type, owner.homeColony).id;
}

void StandinLink::setCondition(int transporterId, double condition) {
    standin::Transporter& transporter = realm().transporter(transporterId);
    transporter.condition = condition;
    realm().channel.pushToAll(standin::Event::TRANSPORTER_INFO, standin::fleet::record(realm(), transporter));
}

void StandinLink::setEra(int era) {
    standin::round::jumpToEra(realm(), era);
}

void StandinLink::startEndgame() {
    standin::round::jumpToStage(realm(), standin::Stage::Endgame);
}

void StandinLink::endRound() {
    standin::round::jumpToStage(realm(), standin::Stage::Ended);
}

void StandinLink::skip(double seconds) {
    mServer->catchUp();
    mServer->skip(seconds);
}

void StandinLink::announce(const std::string& text) {
    standin::newsfeed::sendToAll(realm(), {.kind = standin::News::ANNOUNCEMENT, .text = text});
}

std::vector<int> StandinLink::neighbourIds() {
    std::vector<int> ids;
    for (const auto& [id, player] : realm().players) {
        if (player.isNeighbour) {
            ids.push_back(id);
        }
    }
    return ids;
}

int StandinLink::addPlayer(const std::string& name, int colonyId) {
    standin::Player& player = standin::players::create(realm(), colonyId);
    standin::Account& account = standin::accounts::create(realm());
    // The name goes on both records, and the ids below link account and player in both directions.
    account.name = player.name = name;
    account.passwordHash = standin::secrets::protect(standin::secrets::wireDigest(PASSWORD));
    account.registered = true;
    account.playerId = player.id;
    player.accountId = account.id;
    return player.id;
}

StandinLink::Seat& StandinLink::seatOf(int player) {
    // The lookup creates an empty seat for a new player, and the empty token then tells that no
    // session is open yet. A std::map doesn't move its elements when others are added, so the
    // reference that sendAs() hands to its callback holds until restart() clears the seats.
    Seat& seat = mSeats[player];
    if (seat.token.empty()) {
        seat.token = standin::sessions::open(realm(), {.playerId = player});
    }
    return seat;
}

Value StandinLink::callAs(int player, const std::string& path, const Value& params) {
    // Doesn't go through pass(), so neither playerId() nor busySeconds() changes, and scripts on
    // the path don't apply.
    const Value answer = mServer->answer(Service::Game, path, seatOf(player).token, params.toJson());
    if (answer.has("error")) {
        throw std::runtime_error(fmt::format("'{}' was refused: {}", path, answer["error"].toJson()));
    }
    return answer["data"];
}

void StandinLink::sendAs(int player, SocketEvent event, const Value& data) {
    Seat& seat = seatOf(player);
    if (seat.connection == 0) {
        seat.connection =
            mServer->connect([&seat](const std::string& frame) { seat.frames.push_back(*Value::parse(frame)); });
        // The connection number is already stored, so this inner call skips the block and sends
        // the login ahead of the caller's frame.
        sendAs(player, SocketEvent::LOGIN, {{"token", seat.token}});
    }
    mServer->receive(seat.connection, Value{{"ev", event}, {"data", data}}.toJson());
}

void StandinLink::chatAs(int player, const std::string& channel, const std::string& text) {
    sendAs(player, SocketEvent::CHAT_SUBSCRIBE, {{"chan", channel}});
    sendAs(player, SocketEvent::CHAT_MESSAGE, {{"chan", channel}, {"msg", text}});
}

} // namespace quellan::test
