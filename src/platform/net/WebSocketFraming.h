#pragma once

#include "platform/net/WebSocket.h"

#include <cstddef>
#include <deque>
#include <string>
#include <string_view>

struct wslay_event_context;

namespace quellan::platform {

/// The frame layer of one open WebSocket, on plain bytes: it masks what is sent, joins fragments, and answers pings
/// and the server's close.
class WebSocketFraming {
public:
    /// Whole messages are appended to `reports` as they arrive.
    WebSocketFraming(std::size_t maxMessageBytes, std::deque<WebSocketReport>& reports);
    ~WebSocketFraming();
    WebSocketFraming(const WebSocketFraming&) = delete;
    WebSocketFraming& operator=(const WebSocketFraming&) = delete;

    void receive(std::string_view bytes);
    void queueMessage(std::string_view payload, bool isText);
    void queueClose();

    /// Appends the bytes that have to go to the server.
    void takeOutput(std::string& output);

    /// Whether the server has said goodbye.
    bool closedByServer() const;
    /// Whether the server has broken the protocol or the size limit.
    bool broken() const;

private:
    struct Callbacks;

    wslay_event_context* mContext = nullptr;
    std::deque<WebSocketReport>& mReports;
    std::string_view mInput;
    std::string* mOutput = nullptr;
};

} // namespace quellan::platform
