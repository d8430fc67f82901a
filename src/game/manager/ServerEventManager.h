#pragma once

#include <cstdint>
#include <optional>

#include "system/basic/Singleton.h"
#include "system/clock/ITickObject.h"
#include "system/load/Task.h"

namespace quellan {

/// Runs the event channel: logs in, pings, reconnects after every close, and routes what the server pushes to named
/// events and to the managers. As a task it finishes when the connection first opens or closes.
class ServerEventManager : public Task, public ITickObject, public Singleton<ServerEventManager> {
public:
    // Each of these carries the data of the server's event.
    static constexpr EventType TRANSPORTER_EVENT = "ServerEventManager::transporterEvent";
    static constexpr EventType PLAYER_RESOURCES_EVENT = "ServerEventManager::playerResourcesEvent";
    static constexpr EventType HABITAT_EVENT = "ServerEventManager::habitatEvent";
    static constexpr EventType ITEM_RECEIVED_EVENT = "ServerEventManager::itemReceivedEvent";
    static constexpr EventType TUTORIAL_FINISHED_EVENT = "ServerEventManager::tutorialFinishedEvent";
    static constexpr EventType TRANSPORTER_EARN_EVENT = "ServerEventManager::transporterEarnEvent";
    static constexpr EventType COLLECT_BY_OTHER_PLAYER_EVENT = "ServerEventManager::collectByOtherPayerEvent";

    static constexpr EventType LOGGED_IN = "loggedIn";
    static constexpr EventType DISCONNECTED = "disconnected";
    static constexpr EventType PING_TIMEOUT = "pingTimeout";
    /// The data is the round trip in milliseconds.
    static constexpr EventType PING = "ping";

    /// In milliseconds.
    static constexpr std::uint32_t PING_TIMEOUT_VALUE = 5000;
    static constexpr std::uint32_t SECONDS_PER_PING = 5;

    void startTask() override { init(); }
    /// Connects to the global value "socketAdress".
    void init();
    /// Sends the session token.
    void login();
    /// Whether the server has accepted the login.
    bool connected() const { return mLoggedIn; }

    void tick() override;

protected:
    void setUp() override;
    void onDispose() override;

private:
    void onEstablished();
    void onClosed();
    void onMessage(XEvent& event);
    void onLoginAnswer(const Value& accepted);
    void onPingAnswer();

    bool mLoggedIn = false;
    bool mInterrupted = false;
    bool mRefused = false;
    /// When the unanswered ping was sent.
    std::optional<std::int64_t> mPingTime;
    /// All that have no answer yet, however late.
    int mPingsUnderWay = 0;
    std::uint32_t mTickCount = 0;
    std::uint32_t mUnheardTicks = 0;
};

} // namespace quellan
