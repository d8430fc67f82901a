#pragma once

#include <chrono>
#include <cstddef>
#include <functional>
#include <string>
#include <string_view>

namespace quellan::platform {

struct WebSocketOptions {
    /// A ws or wss address.
    std::string url;
    std::string origin;
    std::string protocol;
    std::chrono::milliseconds connectTimeout = std::chrono::seconds(5);
    /// A larger message ends the connection.
    std::size_t maxMessageBytes = 4 * 1024 * 1024;
};

/// One thing that happened to a WebSocket. Each of the three errors is followed by `Closed`.
struct WebSocketReport {
    enum class Kind { Opened, Text, Binary, ConnectionFailed, IoError, SecurityError, Closed };

    Kind kind = Kind::Closed;
    /// The message, or the reason of an error.
    std::string payload;
};

using WebSocketListener = std::function<void(const WebSocketReport&)>;

/// A WebSocket client that can connect any number of times. Its listener hears from it only during
/// `Transport::poll`, never from within one of the calls below.
class WebSocket {
public:
    virtual ~WebSocket() = default;

    /// Does nothing while connecting or connected.
    virtual void connect() = 0;
    virtual void close() = 0;
    virtual bool connected() const = 0;

    /// Frames sent without a connection are dropped.
    virtual void sendText(std::string_view text) = 0;
    virtual void sendBinary(std::string_view bytes) = 0;
};

} // namespace quellan::platform
