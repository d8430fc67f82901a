#pragma once

#include "platform/net/Http.h"
#include "platform/net/WebSocket.h"

#include <cstdint>
#include <functional>
#include <memory>

namespace quellan::platform {

/// Names a transfer; never 0.
using TransferId = std::uint64_t;
using HttpListener = std::function<void(const HttpResponse&)>;

/// The way to the servers: HTTP transfers and WebSockets. No call blocks, and listeners run only inside `poll`,
/// where they may start and cancel transfers and drop sockets.
class Transport {
public:
    virtual ~Transport() = default;

    /// Starts a transfer. The listener may be empty; otherwise it runs exactly once, unless the transfer is cancelled.
    virtual TransferId send(HttpRequest request, HttpListener listener) = 0;
    /// Does nothing for a transfer that has ended.
    virtual void cancel(TransferId transfer) = 0;

    /// A socket that is not yet connected. Dropping it closes it silently; it may outlive the transport.
    virtual std::shared_ptr<WebSocket> makeSocket(WebSocketOptions options, WebSocketListener listener) = 0;

    /// Moves every transfer and socket on and tells the listeners what happened.
    virtual void poll() = 0;
};

} // namespace quellan::platform
