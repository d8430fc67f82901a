#pragma once

#include "platform/net/CurlHandles.h"
#include "platform/net/WebSocket.h"
#include "platform/net/WebSocketFraming.h"
#include "platform/net/WebSocketHandshake.h"

#include <chrono>
#include <deque>
#include <optional>
#include <string>
#include <string_view>

namespace quellan::platform {

/// The real WebSocket client. libcurl looks the host up, connects and encrypts; the handshake and the frames run
/// over that bare connection.
class CurlWebSocket : public WebSocket {
public:
    CurlWebSocket(WebSocketOptions options, WebSocketListener listener, std::string trustedCertificates);
    ~CurlWebSocket() override;

    void connect() override;
    void close() override;
    bool connected() const override { return mState == State::Open; }
    void sendText(std::string_view text) override { sendMessage(text, true); }
    void sendBinary(std::string_view bytes) override { sendMessage(bytes, false); }

    /// Does the reading and writing that is possible without waiting.
    void advance();
    /// Hands the oldest waiting report to the listener; false when there is none.
    bool reportNext();

private:
    enum class State { Closed, Connecting, Handshaking, Open };
    using Clock = std::chrono::steady_clock;
    using Kind = WebSocketReport::Kind;

    void awaitConnection();
    void read();
    void receiveHandshake(std::string_view bytes);
    void receiveFrames(std::string_view bytes);
    void sendMessage(std::string_view payload, bool isText);
    bool flush();
    void failTransfer(std::string reason);
    void fail(Kind kind, std::string reason);
    void disconnect();

    WebSocketOptions mOptions;
    WebSocketListener mListener;
    std::string mTrustedCertificates;
    std::deque<WebSocketReport> mReports;

    State mState = State::Closed;
    Clock::time_point mConnectDeadline;
    curl::Multi mMulti;
    std::optional<curl::Easy> mConnection;
    std::optional<WebSocketHandshake> mHandshake;
    std::optional<WebSocketFraming> mFraming;
    std::string mAnswerHead;
    std::string mLastObjection;
    std::string mOutput;
};

} // namespace quellan::platform
