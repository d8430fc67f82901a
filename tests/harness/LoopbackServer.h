#pragma once

#include "platform/net/Transport.h"

#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <thread>

struct ssl_st;

namespace quellan::test {

/// The server's end of one connection. Reads give up, with what they have, when the client closes or falls silent.
class Connection {
public:
    Connection(int socket, ssl_st* tls) : mSocket(socket), mTls(tls) {}

    std::string read(std::size_t count);
    /// An HTTP request's head and body, as they came.
    std::string readRequest();
    void write(std::string_view bytes);
    void writeAnswer(std::string_view body, int status = 200);
    void waitForClose();
    /// Ends the line's failure (`LoopbackServer::cutLine`), and tells whether the client still sends something then.
    bool hearsAfterCut();
    /// Keeps a plain connection open past its script, for this one, which runs on a thread of its own.
    [[nodiscard]] std::jthread goOnWith(std::function<void(Connection&)> script) const;

    /// Reads a WebSocket handshake and returns the head that accepts it.
    std::string readHandshake(std::string* request = nullptr);
    /// A short frame from the client: its first byte and then its payload, unmasked. Empty when it is not masked.
    std::string readFrame();
    /// The bytes of a short frame from the server.
    static std::string frame(int firstByte, std::string_view payload);

private:
    int mSocket;
    ssl_st* mTls;
};

/// A real TCP server on a free loopback port. Its thread runs a script for each connection, one after another.
class LoopbackServer {
public:
    using Script = std::function<void(Connection&)>;
    enum class Security { Plain, SelfSigned };

    explicit LoopbackServer(Script script, Security security = Security::Plain);
    ~LoopbackServer();

    /// Such as "http://127.0.0.1:40001".
    std::string url(std::string_view scheme = "http") const;
    /// The self-signed certificate, in PEM form.
    std::string certificate() const;

    /// Connections still open, but nothing that they carry arrives.
    void cutLine();
    /// Waits for the running script and stops listening. Afterwards what the scripts wrote may be read.
    void stop();

private:
    struct Tls;

    void serve();

    Script mScript;
    std::unique_ptr<Tls> mTls;
    int mListener = -1;
    int mPort = 0;
    std::thread mThread;
};

/// Polls until the condition holds; false when it still does not after some seconds.
[[nodiscard]] bool pollUntil(platform::Transport& transport, const std::function<bool()>& condition);

} // namespace quellan::test
