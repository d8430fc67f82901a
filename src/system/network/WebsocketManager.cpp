#include "system/network/WebsocketManager.h"

#include <chrono>
#include <cstdint>
#include <span>
#include <string_view>
#include <utility>

#include "support/Log.h"
#include "system/basic/UncaughtErrors.h"
#include "system/debug/Console.h"
#include "system/dwh/TrackingManager.h"
#include "system/network/Network.h"

namespace quellan {
namespace {

constexpr const char* ORIGIN = "*";
constexpr const char* PROTOCOL = "pallix-protocol";
constexpr std::chrono::milliseconds CONNECT_TIMEOUT{5000};

} // namespace

void WebsocketManager::init(std::string url) {
    Console::setTagHexColor("NET", "FFFF00");
    const Callback<const platform::WebSocketReport&> listener{this, &WebsocketManager::onReport};
    mSocket = Network::instance().transport().makeSocket(
        {std::move(url), ORIGIN, PROTOCOL, CONNECT_TIMEOUT},
        [listener](const platform::WebSocketReport& report) { guarded([&] { listener(report); }); });
    mSocket->connect();
}

void WebsocketManager::reconnect() {
    if (mSocket) {
        mSocket->connect();
    }
}

void WebsocketManager::closeConnection() {
    if (mSocket) {
        mSocket->close();
    }
}

bool WebsocketManager::connected() const {
    return mSocket && mSocket->connected();
}

void WebsocketManager::sendUTF(std::string_view text) {
    if (connected()) {
        mSocket->sendText(text);
    }
}

void WebsocketManager::sendBytes(std::span<const std::uint8_t> bytes) {
    if (connected()) {
        mSocket->sendBinary({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    }
}

void WebsocketManager::onDispose() {
    mSocket.reset();
    XEventDispatcher::onDispose();
}

void WebsocketManager::onReport(const platform::WebSocketReport& report) {
    using Kind = platform::WebSocketReport::Kind;
    switch (report.kind) {
        case Kind::Opened:
            return dispatchSimpleXEvent(CONNECTION_ESTABLISHED);
        case Kind::Closed:
            return dispatchSimpleXEvent(CONNECTION_CLOSED);
        case Kind::Text:
            return onText(report.payload);
        case Kind::Binary:
            return dispatchXEvent(BinaryMessageEvent(MESSAGE, Bytes(report.payload.begin(), report.payload.end())));
        case Kind::IoError:
            return onError("IO error");
        case Kind::SecurityError:
            return onError("security error");
        case Kind::ConnectionFailed:
            return onError("connection failed");
    }
}

void WebsocketManager::onText(std::string_view text) {
    if (const auto message = Value::parse(text)) {
        dispatchSimpleXEvent(MESSAGE, *message);
    } else {
        // The text itself stays out of the log: it may hold a token.
        logWarning("Dropped a frame of {} bytes that is not JSON", text.size());
    }
}

void WebsocketManager::onError(std::string_view label) {
    TrackingManager::instance().trackEvent("error", "websocket", label, 1);
    dispatchSimpleXEvent(CONNECTION_ERROR);
}

} // namespace quellan
