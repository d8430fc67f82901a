#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>

#include "support/Bytes.h"
#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

namespace platform {
class WebSocket;
struct WebSocketReport;
} // namespace platform

/// The message event of a binary frame. Its `data` is absent.
struct BinaryMessageEvent : XEvent {
    BinaryMessageEvent(EventType eventType, Bytes frame) : XEvent(eventType), bytes(std::move(frame)) {}

    Bytes bytes;
};

/// Owns the event channel's connection, and turns its reports into events.
class WebsocketManager : public XEventDispatcher, public Singleton<WebsocketManager> {
public:
    static constexpr EventType CONNECTION_ESTABLISHED = "websocket_connection_established";
    static constexpr EventType CONNECTION_CLOSED = "websocket_connection_closed";
    /// Always followed by `CONNECTION_CLOSED`.
    static constexpr EventType CONNECTION_ERROR = "websocket_connection_error";
    /// The data is the JSON of a text frame; a binary frame comes as a `BinaryMessageEvent`.
    static constexpr EventType MESSAGE = "websocket_message";

    /// Connects to the address. An earlier connection is dropped silently.
    void init(std::string url);
    void reconnect();
    void closeConnection();
    bool connected() const;

    /// Frames sent without a connection are dropped.
    void sendUTF(std::string_view text);
    void sendBytes(std::span<const std::uint8_t> bytes);

protected:
    void onDispose() override;

private:
    void onReport(const platform::WebSocketReport& report);
    void onText(std::string_view text);
    void onError(std::string_view label);

    std::shared_ptr<platform::WebSocket> mSocket;
};

} // namespace quellan
