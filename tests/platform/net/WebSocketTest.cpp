/*
 * Tests the WebSocket client against a loopback server whose handlers write handshakes and frames
 * by hand. Client owns a transport and a socket, notes each report as a short text and sends "hi"
 * on opening. connectUntilClosed() makes one connection and returns the notes up to "closed", so
 * most tests compare that list. Handlers usually wait for the client to close, and tests stop the
 * server before they read what a handler noted.
 */
#include "harness/LoopbackServer.h"
#include "harness/TempFolder.h"
#include "harness/Warnings.h"
#include "platform/Files.h"
#include "platform/net/CurlTransport.h"
#include "platform/net/WebSocketHandshake.h"
#include "support/Text.h"

#include <gtest/gtest.h>

#include <chrono>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace quellan::test {
namespace {

using namespace platform;
using namespace std::chrono_literals;
using Texts = std::vector<std::string>;

// The first byte of a frame: 0x80 marks the last frame of a message and the low four bits give its
// kind. A message in pieces starts with its kind but without 0x80, and ends with 0x80 and kind 0.
constexpr int TEXT = 0x81, BINARY = 0x82, CLOSE = 0x88, PING = 0x89, FIRST_FRAGMENT = 0x01, LAST_FRAGMENT = 0x80;

/// A socket that notes its reports and greets the server when it opens.
struct Client {
    // The default timeout of 20 s leaves room for slow machines, and 20 is the largest message
    // accepted, in bytes. The listener captures `this`, so a Client must stay where it was made.
    explicit Client(std::string url, std::string trusted = {}, std::chrono::milliseconds timeout = 20s)
        : transport(makeCurlTransport(std::move(trusted))),
          socket(transport->makeSocket({std::move(url), "*", "chat", timeout, 20},
                                       [this](const WebSocketReport& report) { note(report); })) {}

    void note(const WebSocketReport& report) {
        using Kind = WebSocketReport::Kind;
        // Indexed by the report's kind, so the order has to follow that enumeration. Texts and
        // binaries end in a space because their payload is appended.
        constexpr const char* NAMES[] = {"opened", "text ", "binary ", "failed", "io", "security", "closed"};
        const bool isMessage = report.kind == Kind::Text || report.kind == Kind::Binary;
        heard.push_back(NAMES[static_cast<int>(report.kind)] + (isMessage ? report.payload : ""));
        if (report.kind == Kind::Opened) {
            socket->sendText("hi");
        }
    }

    Texts connectUntilClosed() {
        heard.clear();
        socket->connect();
        // A message cannot be mistaken for the end, since its note begins with "text " or "binary
        // ".
        EXPECT_TRUE(pollUntil(*transport, [this] { return !heard.empty() && heard.back() == "closed"; }));
        EXPECT_FALSE(socket->connected());
        return heard;
    }

    // Declared before the socket, because members are initialised in this order and the socket is
    // made by the transport.
    std::unique_ptr<Transport> transport;
    std::shared_ptr<WebSocket> socket;
    Texts heard;
};

void echoOnce(Connection& client) {
    client.write(client.readHandshake());
    // readFrame() returns the frame's first byte and then its payload, so substr(1) leaves the
    // text to echo.
    client.write(Connection::frame(TEXT, client.readFrame().substr(1)) + Connection::frame(CLOSE, ""));
    client.waitForClose();
}

TEST(WebSocket, DerivesTheAcceptKeyOfTheStandardsExample) {
    EXPECT_EQ(WebSocketHandshake::acceptKeyFor("dGhlIHNhbXBsZSBub25jZQ=="), "s3pPLMBiTxaQ9kYGzzhZRbK+xOo=");
}

TEST(WebSocket, SpeaksTheProtocol) {
    std::string request;
    Texts frames;
    LoopbackServer server([&](Connection& client) {
        // The first message travels in the same write as the handshake, so the client must keep
        // the bytes that follow the headers.
        client.write(client.readHandshake(&request) + Connection::frame(TEXT, "early"));
        frames.push_back(client.readFrame());
        // The ping comes between two fragments: it has to be answered at once, yet "in " and "two"
        // must still join into one text. The byte FF is fine in a binary message, though it is not
        // valid UTF-8.
        client.write(Connection::frame(FIRST_FRAGMENT, "in ") + Connection::frame(PING, "p") +
                     Connection::frame(LAST_FRAGMENT, "two") + Connection::frame(BINARY, "\xFF"));
        frames.push_back(client.readFrame());
        client.write(Connection::frame(CLOSE, "\x03\xE8"));
        frames.push_back(client.readFrame());
    });

    EXPECT_EQ(Client(server.url("ws") + "/ws").connectUntilClosed(),
              (Texts{"opened", "text early", "text in two", "binary \xFF", "closed"}));
    server.stop();

    EXPECT_TRUE(request.starts_with("GET /ws HTTP/1.1\r\nHost: 127.0.0.1:")) << request;
    EXPECT_TRUE(contains(request, "\r\nOrigin: *\r\nSec-WebSocket-Protocol: chat\r\n")) << request;
    // The client's side in order: its greeting, a pong (0x8A) with the ping's payload, and a close
    // that repeats the server's code, 0x03E8 or 1000.
    EXPECT_EQ(frames, (Texts{"\x81hi", "\x8Ap", "\x88\x03\xE8"}));
}

TEST(WebSocket, ConnectsAgainAfterAClose) {
    LoopbackServer server(echoOnce);
    Client client(server.url("ws"));
    for (int round = 0; round < 3; ++round) {
        // The same socket is used in each round, so nothing left from a closed connection may
        // disturb the next.
        EXPECT_EQ(client.connectUntilClosed(), (Texts{"opened", "text hi", "closed"}));
    }
    server.stop();
    EXPECT_EQ(client.connectUntilClosed(), (Texts{"failed", "closed"}));
}

TEST(WebSocket, RefusesAWrongHandshakeAndSaysWhyOnce) {
    // Each entry changes one thing in an otherwise correct answer, so the warning's reason can be
    // pinned to it. The \r in "WebSocket\r" restricts the change to the Upgrade value and spares
    // header names such as Sec-WebSocket-Accept.
    const struct {
        const char* genuine;
        const char* forged;
        const char* reason;
    } forgeries[] = {{" 101 ", " 200 ", "status 200"},
                     {"Accept: ", "Accept: x", "accept key"},
                     {"chat", "other", "subprotocol"},
                     {"WebSocket\r", "h2c\r", "upgrade"},
                     {"chat", "chat\r\nSec-WebSocket-Extensions: permessage-deflate", "extension"}};
    for (const auto& forgery : forgeries) {
        const ExpectWarning warning(forgery.reason);
        LoopbackServer server([&](Connection& client) {
            client.write(replaceAll(client.readHandshake(), forgery.genuine, forgery.forged) +
                         Connection::frame(CLOSE, ""));
            client.waitForClose();
        });
        Client client(server.url("ws"));
        EXPECT_EQ(client.connectUntilClosed(), (Texts{"failed", "closed"})) << forgery.forged;
        // The second attempt fails for the same reason, but must not add a warning.
        client.connectUntilClosed();
        EXPECT_EQ(warning.count(), 1);
    }
}

TEST(WebSocket, AcceptsAServerThatSelectsNoSubprotocol) {
    LoopbackServer server([](Connection& client) {
        // Leaving the subprotocol out is accepted, whereas naming one that was not asked for is
        // refused.
        client.write(replaceAll(client.readHandshake(), "Sec-WebSocket-Protocol: chat\r\n", "") +
                     Connection::frame(CLOSE, ""));
        client.waitForClose();
    });
    EXPECT_EQ(Client(server.url("ws")).connectUntilClosed(), (Texts{"opened", "closed"}));
}

TEST(WebSocket, GivesUpOnASilentServerAndOnABadAddress) {
    LoopbackServer server([](Connection& client) { client.waitForClose(); });
    // The short timeout covers the handshake: the server takes the connection but does not answer,
    // so "opened" is not reported.
    EXPECT_EQ(Client(server.url("ws"), "", 50ms).connectUntilClosed(), (Texts{"failed", "closed"}));
    EXPECT_EQ(Client("").connectUntilClosed(), (Texts{"failed", "closed"}));
}

TEST(WebSocket, EndsOnMalformedOrOversizedMessages) {
    // In turn: a text of 21 bytes against the limit of 20, a text that is not UTF-8, and a frame
    // with reserved bits and the unassigned kind 3. The handshake is correct, so "opened" comes
    // before the error.
    for (const std::string& bytes : {Connection::frame(TEXT, std::string(21, 'x')), Connection::frame(TEXT, "\xFF"),
                                     Connection::frame(0xF3, "")}) {
        LoopbackServer server([&](Connection& client) {
            client.write(client.readHandshake() + bytes);
            client.waitForClose();
        });
        EXPECT_EQ(Client(server.url("ws")).connectUntilClosed(), (Texts{"opened", "io", "closed"}));
    }
}

TEST(WebSocket, AcceptsOnlyTrustedCertificates) {
    LoopbackServer server(echoOnce, LoopbackServer::Security::SelfSigned);
    const TempFolder folder;
    const std::string trusted = folder.path() + "/trusted.pem";
    ASSERT_TRUE(writeFile(trusted, server.certificate()));

    // A certificate problem has a report of its own, distinct from the plain "failed" of a refused
    // handshake.
    EXPECT_EQ(Client(server.url("wss")).connectUntilClosed(), (Texts{"security", "closed"}));
    EXPECT_EQ(Client(server.url("wss"), trusted).connectUntilClosed(), (Texts{"opened", "text hi", "closed"}));
}

} // namespace
} // namespace quellan::test
