#include "platform/net/CurlWebSocket.h"

#include "support/Log.h"

#include <array>
#include <cstddef>
#include <string>
#include <string_view>
#include <utility>

namespace quellan::platform {

namespace {

constexpr std::size_t READ_BYTES = 16 * 1024;
/// Keeps a flood of messages from holding up the frame.
constexpr int MAX_READS_PER_POLL = 64;
constexpr std::size_t MAX_HEAD_BYTES = 16 * 1024;
/// A server that leaves this much unread is taken for dead.
constexpr std::size_t MAX_UNSENT_BYTES = 8 * 1024 * 1024;

constexpr int MOST_SILENCE_MS = 20'000;

} // namespace

CurlWebSocket::CurlWebSocket(WebSocketOptions options, WebSocketListener listener, std::string trustedCertificates)
    : mOptions(std::move(options)),
      mListener(std::move(listener)),
      mTrustedCertificates(std::move(trustedCertificates)) {}

CurlWebSocket::~CurlWebSocket() {
    CurlWebSocket::close();
}

void CurlWebSocket::connect() {
    if (mState != State::Closed) {
        return;
    }
    mState = State::Connecting;
    mConnectDeadline = Clock::now() + mOptions.connectTimeout;

    const curl::Url url = curl::parseUrl(mOptions.url);
    if (url.scheme != "ws" && url.scheme != "wss") {
        return; // The next poll reports it, so that a listener which reconnects at once cannot spin.
    }
    const std::string host = url.port.empty() ? url.host : url.host + ":" + url.port;
    mHandshake.emplace(mOptions.protocol);
    mOutput = mHandshake->request(host, url.query.empty() ? url.path : url.path + "?" + url.query, mOptions.origin);

    mConnection.emplace(mMulti, (url.scheme == "wss" ? "https://" : "http://") + host, mTrustedCertificates);
    mConnection->set(CURLOPT_CONNECT_ONLY, 1L);
    mConnection->set(CURLOPT_HTTPPROXYTUNNEL, 1L);
    mConnection->set(CURLOPT_TCP_KEEPALIVE, 1L);
    mConnection->limitSilence(MOST_SILENCE_MS);
    // With ALPN the server could choose HTTP/2, which has no upgrade.
    mConnection->set(CURLOPT_SSL_ENABLE_ALPN, 0L);
    mConnection->start();
}

void CurlWebSocket::close() {
    if (mState == State::Open) {
        mFraming->queueClose();
        flush();
    }
    if (mState != State::Closed) {
        disconnect();
    }
}

void CurlWebSocket::advance() {
    if (mState == State::Connecting) {
        awaitConnection();
    }
    if (mState == State::Handshaking || mState == State::Open) {
        read();
    }
    if ((mState == State::Handshaking || mState == State::Open) && !flush()) {
        failTransfer("cannot send");
    }
    if ((mState == State::Connecting || mState == State::Handshaking) && Clock::now() > mConnectDeadline) {
        fail(Kind::ConnectionFailed, "timed out");
    }
}

bool CurlWebSocket::reportNext() {
    if (mReports.empty()) {
        return false;
    }
    const WebSocketReport report = std::move(mReports.front());
    mReports.pop_front();
    mListener(report);
    return true;
}

void CurlWebSocket::awaitConnection() {
    if (!mConnection) {
        fail(Kind::ConnectionFailed, "not a WebSocket address");
        return;
    }
    mMulti.perform();
    const CURLMsg* ended = mMulti.nextEnded();
    if (!ended) {
        return;
    }
    if (const CURLcode code = ended->data.result; code != CURLE_OK) {
        fail(curl::isSecurityError(code) ? Kind::SecurityError : Kind::ConnectionFailed, curl_easy_strerror(code));
    } else {
        mState = State::Handshaking;
    }
}

void CurlWebSocket::read() {
    std::array<char, READ_BYTES> buffer;
    for (int i = 0; i < MAX_READS_PER_POLL && mState != State::Closed; ++i) {
        std::size_t count = 0;
        const CURLcode code = curl_easy_recv(mConnection->get(), buffer.data(), buffer.size(), &count);
        if (code == CURLE_AGAIN) {
            return;
        }
        if (code != CURLE_OK) {
            failTransfer(curl_easy_strerror(code));
        } else if (count == 0 && mState == State::Open) {
            disconnect();
        } else if (count == 0) {
            failTransfer("closed during the handshake");
        } else if (mState == State::Open) {
            receiveFrames({buffer.data(), count});
        } else {
            receiveHandshake({buffer.data(), count});
        }
    }
}

void CurlWebSocket::receiveHandshake(std::string_view bytes) {
    mAnswerHead += bytes;
    const std::size_t end = mAnswerHead.find(WebSocketHandshake::HEAD_END);
    if (end == std::string::npos && mAnswerHead.size() <= MAX_HEAD_BYTES) {
        return;
    }
    const std::string answer = std::move(mAnswerHead);
    const std::string objection = end == std::string::npos
                                      ? "an oversized head"
                                      : mHandshake->objectionTo(std::string_view(answer).substr(0, end));
    // The client tries again every second, and one line is enough.
    if (std::exchange(mLastObjection, objection) != objection && !objection.empty()) {
        logWarning("Refused the server's WebSocket handshake: {}", objection);
    }
    if (!objection.empty()) {
        fail(Kind::ConnectionFailed, "handshake refused");
        return;
    }
    mState = State::Open;
    mFraming.emplace(mOptions.maxMessageBytes, mReports);
    mReports.push_back({Kind::Opened, {}});
    receiveFrames(std::string_view(answer).substr(end + WebSocketHandshake::HEAD_END.size()));
}

void CurlWebSocket::receiveFrames(std::string_view bytes) {
    mFraming->receive(bytes);
    if (mFraming->closedByServer()) {
        flush();
        disconnect();
    } else if (mFraming->broken()) {
        flush();
        fail(Kind::IoError, "malformed or oversized message");
    }
}

void CurlWebSocket::sendMessage(std::string_view payload, bool isText) {
    if (mState != State::Open) {
        return;
    }
    mFraming->queueMessage(payload, isText);
    if (!flush()) {
        failTransfer("cannot send");
    }
}

/// Sends as much as the connection takes now; false when it is broken.
bool CurlWebSocket::flush() {
    if (mFraming) {
        mFraming->takeOutput(mOutput);
    }
    while (!mOutput.empty()) {
        std::size_t count = 0;
        const CURLcode code = curl_easy_send(mConnection->get(), mOutput.data(), mOutput.size(), &count);
        if (code != CURLE_OK) {
            return code == CURLE_AGAIN && mOutput.size() <= MAX_UNSENT_BYTES;
        }
        mOutput.erase(0, count);
    }
    return true;
}

void CurlWebSocket::failTransfer(std::string reason) {
    fail(mState == State::Open ? Kind::IoError : Kind::ConnectionFailed, std::move(reason));
}

void CurlWebSocket::fail(Kind kind, std::string reason) {
    mReports.push_back({kind, std::move(reason)});
    disconnect();
}

void CurlWebSocket::disconnect() {
    mState = State::Closed;
    mFraming.reset();
    mHandshake.reset();
    mConnection.reset();
    mAnswerHead.clear();
    mOutput.clear();
    mReports.push_back({Kind::Closed, {}});
}

} // namespace quellan::platform
