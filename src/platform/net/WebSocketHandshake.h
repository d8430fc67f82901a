#pragma once

#include <string>
#include <string_view>

namespace quellan::platform {

/// The client's side of the HTTP exchange that opens a WebSocket (RFC 6455, section 4.1).
class WebSocketHandshake {
public:
    static constexpr std::string_view HEAD_END = "\r\n\r\n";

    /// Picks a fresh random key.
    explicit WebSocketHandshake(std::string protocol);

    std::string request(std::string_view host, std::string_view target, std::string_view origin) const;

    /// Why the head of the server's answer does not agree to this very request; empty when it does. The server may
    /// select the subprotocol or none.
    std::string objectionTo(std::string_view head) const;

    /// What a server has to answer to a key.
    static std::string acceptKeyFor(std::string_view key);

private:
    std::string mProtocol;
    std::string mKey;
};

} // namespace quellan::platform
