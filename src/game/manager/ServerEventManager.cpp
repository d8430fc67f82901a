#include "game/manager/ServerEventManager.h"

#include <algorithm>
#include <utility>

#include "enums/SocketEvent.h"
#include "game/chat/ChatManager.h"
#include "game/guild/GuildManager.h"
#include "game/manager/FriendManager.h"
#include "game/manager/SessionControl.h"
#include "game/profile/BonusManager.h"
#include "game/profile/ProfileManager.h"
#include "support/Hook.h"
#include "system/clock/ClockManager.h"
#include "system/network/CopyKeeper.h"
#include "system/network/ServerManager.h"
#include "system/network/WebsocketManager.h"
#include "system/utils/Globals.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr double RECONNECT_DELAY_MS = 1000;
constexpr std::uint32_t SECONDS_PER_RETRY = 10;

void sendEvent(SocketEvent event, Value data) {
    WebsocketManager::instance().sendUTF(Value{{"ev", event}, {"data", std::move(data)}}.toJson());
}

} // namespace

void ServerEventManager::setUp() {
    Task::setUp();
    ClockManager::instance().addTickObject(this);
}

void ServerEventManager::onDispose() {
    mLoggedIn = false;
    if (WebsocketManager* socket = WebsocketManager::existing()) {
        socket->closeConnection();
    }
    Task::onDispose();
}

void ServerEventManager::init() {
    WebsocketManager& socket = WebsocketManager::instance();
    registerXEventListener(socket, WebsocketManager::CONNECTION_ESTABLISHED, &ServerEventManager::onEstablished);
    registerXEventListener(socket, WebsocketManager::CONNECTION_CLOSED, &ServerEventManager::onClosed);
    registerXEventListener(socket, WebsocketManager::MESSAGE, [this](XEvent& event) {
        CopyKeeper::instance().follow([&] { onMessage(event); });
        CopyKeeper::instance().goOn();
    });
    socket.init(Globals::instance().getValue("socketAdress").toText());
}

void ServerEventManager::login() {
    sendEvent(SocketEvent::LOGIN, {{"token", ServerManager::instance().token()}});
    mPingTime.reset();
    mRefused = false;
}

void ServerEventManager::tick() {
    if (mPingTime && Utils::timer() - *mPingTime > PING_TIMEOUT_VALUE) {
        mPingTime.reset();
        dispatchSimpleXEvent(PING_TIMEOUT);
    }
    if (!mPingTime && WebsocketManager::instance().connected() && ++mTickCount % SECONDS_PER_PING == 0) {
        mPingTime = Utils::timer();
        ++mPingsUnderWay;
        sendEvent(SocketEvent::PING, {{"id", "0"}});
    }
    if (mInterrupted && ++mUnheardTicks % SECONDS_PER_RETRY == 0) {
        if (mRefused) {
            login(); // As amid a registration.
        } else if (CopyKeeper::instance().settled(Copies::PLAYER)) {
            // Some networks let no channel through, and nobody else tells of balances.
            CopyKeeper::instance().catchUp(Copies::PLAYER);
            CopyKeeper::instance().goOn();
        }
    }
}

void ServerEventManager::onEstablished() {
    mPingsUnderWay = 0;
    login();
    finishTask();
}

void ServerEventManager::onClosed() {
    mInterrupted = true;
    mLoggedIn = false;
    mRefused = false;
    mPingTime.reset();
    addDelay(RECONNECT_DELAY_MS, [] { WebsocketManager::instance().reconnect(); });
    dispatchSimpleXEvent(DISCONNECTED);
    finishTask();
}

/// Balances and legs come too often to count as changes of a copy: `ProfileManager` and the fleets see to those.
void ServerEventManager::onMessage(XEvent& event) {
    ServerManager::instance().noteSignOfLife();
    CopyKeeper& copies = CopyKeeper::instance();
    const Value& data = event.data["data"];
    switch (SocketEvent{event.data["ev"].toInt()}) {
        case SocketEvent::PING:
            return onPingAnswer();
        case SocketEvent::LOGIN:
            return onLoginAnswer(data);
        case SocketEvent::CLOSING_SOCKET:
            return Hook<SessionControl>::get().endSession();

        case SocketEvent::PLAYER_UPDATE:
            copies.hear(Copies::RECORD); // First, for what the record has its keepers ask for is not out of date.
            return ProfileManager::instance().applyData(data);
        case SocketEvent::PLAYER_ATTRIBUTES:
            BonusManager::instance().applyAttributes(data);
            return copies.hear(Copies::PLAYER);
        case SocketEvent::MESSAGE:
            return copies.catchUp(Copies::NEWS);
        case SocketEvent::ERA_CHANGED:
        case SocketEvent::ENDGAME_STARTED:
        case SocketEvent::GAME_ENDED:
            return copies.catchUp(Copies::ROUND);

        case SocketEvent::PLAYER_RESOURCES:
            ProfileManager::instance().hearResources(data);
            return dispatchSimpleXEvent(PLAYER_RESOURCES_EVENT, data);
        case SocketEvent::TRANSPORTER_INFO:
            return dispatchSimpleXEvent(TRANSPORTER_EVENT, data);
        case SocketEvent::TRANSPORTER_EARN:
            return dispatchSimpleXEvent(TRANSPORTER_EARN_EVENT, data);
        case SocketEvent::ITEM_RECEIVED:
            dispatchSimpleXEvent(ITEM_RECEIVED_EVENT, data);
            return copies.catchUp(Copies::PLUGINS);
        case SocketEvent::TUTORIAL_MARKED:
            return dispatchSimpleXEvent(TUTORIAL_FINISHED_EVENT, data);
        case SocketEvent::PRODUCTION_COLLECTED_BY:
            dispatchSimpleXEvent(COLLECT_BY_OTHER_PLAYER_EVENT, data);
            [[fallthrough]];
        case SocketEvent::BUILDING_UPGRADE:
        case SocketEvent::PRODUCTION_COLLECTED:
        case SocketEvent::PRODUCTION_DONE:
            dispatchSimpleXEvent(HABITAT_EVENT, data);
            return copies.catchUp(Copies::HABITAT);

        default:
            return; // The chat reads its own events from the connection.
    }
}

void ServerEventManager::onLoginAnswer(const Value& accepted) {
    mPingTime.reset();
    mRefused = !accepted.isBool() || !accepted.truthy();
    if (mRefused) {
        return;
    }
    mLoggedIn = true;
    dispatchSimpleXEvent(LOGGED_IN);
    ChatManager::instance().init();
    GuildManager::instance().initChat();
    FriendManager::instance().init();
    if (std::exchange(mInterrupted, false)) {
        CopyKeeper::instance().catchUp(Copies::ALL); // What was pushed meanwhile is lost.
    }
}

void ServerEventManager::onPingAnswer() {
    mPingsUnderWay = std::max(0, mPingsUnderWay - 1);
    if (const auto sent = std::exchange(mPingTime, std::nullopt)) {
        dispatchSimpleXEvent(PING, Utils::timer() - *sent);
        if (mPingsUnderWay == 0) { // Or else the answer is to an earlier one, which was given up.
            CopyKeeper::instance().setHeardUntil(*sent);
        }
    }
}

} // namespace quellan
