/*
 * Tests the curl transport against a server on the loopback interface. Each test scripts the
 * server's side in a handler, which runs alongside the client. fetch() sends one request and polls
 * until its listener has been called, so most tests just compare the response. Tests that look at
 * what the handler noted stop the server first.
 */
#include "harness/LoopbackServer.h"
#include "harness/TempFolder.h"
#include "platform/Files.h"
#include "platform/net/CurlTransport.h"
#include "support/Text.h"

#include <gtest/gtest.h>

#include <chrono>
#include <optional>
#include <string>
#include <thread>
#include <utility>

namespace quellan::test {
namespace {

using namespace platform;
using namespace std::chrono_literals;
using Outcome = HttpResponse::Outcome;

HttpResponse fetch(HttpRequest request, std::string trustedCertificates = {}) {
    // A transport of its own for each call means that no connection is carried over from an
    // earlier fetch.
    const auto transport = makeCurlTransport(std::move(trustedCertificates));
    std::optional<HttpResponse> answer;
    transport->send(std::move(request), [&](const HttpResponse& response) { answer = response; });
    // An answer given from within send() would reach callers before they have stored the
    // transfer's id.
    EXPECT_FALSE(answer) << "listeners run only in poll";
    EXPECT_TRUE(pollUntil(*transport, [&] { return answer.has_value(); }));
    return answer.value_or(HttpResponse{});
}

void answerHello(Connection& client) {
    client.readRequest();
    client.writeAnswer("hello");
}

TEST(Http, PostsHeadersAndBodyAndReturnsTheAnswerWhateverItsStatus) {
    std::string sent;
    LoopbackServer server([&](Connection& client) {
        sent = client.readRequest();
        client.writeAnswer("no", 500);
    });

    const HttpResponse response = fetch(
        {.method = "POST", .url = server.url() + "/a?b=1", .headers = {{"X-A", "1"}, {"X-B", ""}}, .body = "{ä}"});
    // The handler writes `sent` on the server's side, so the server is stopped before the test
    // reads it.
    server.stop();

    EXPECT_TRUE(sent.starts_with("POST /a?b=1 HTTP/1.1\r\n")) << sent;
    // curl drops a header given as a name and colon with no value, so an empty one needs special
    // treatment to be sent.
    EXPECT_TRUE(contains(sent, "\r\nX-A: 1\r\nX-B:\r\n")) << sent;
    EXPECT_TRUE(sent.ends_with("\r\n\r\n{ä}")) << sent;
    EXPECT_EQ(response.outcome, Outcome::Complete);
    EXPECT_EQ(response.status, 500);
    EXPECT_EQ(response.body, "no");
}

TEST(Http, TellsBrokenAnswersApart) {
    // In turn: 4 of 9 promised bytes, 101 bytes against a limit of 100 without a length to warn of
    // it, and no answer at all.
    const std::pair<std::string, Outcome> cases[] = {
        {"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf", Outcome::Incomplete},
        {"HTTP/1.1 200 OK\r\n\r\n" + std::string(101, 'x'), Outcome::Refused},
        {"", Outcome::Failed},
    };
    for (const auto& entry : cases) {
        LoopbackServer server([&](Connection& client) {
            client.readRequest();
            client.write(entry.first);
        });
        EXPECT_EQ(fetch({.url = server.url(), .maxAnswerBytes = 100}).outcome, entry.second) << entry.first;
    }
}

TEST(Http, FailsWhenTheServerStallsOrIsGone) {
    // The handler sends nothing and keeps the connection open, so the stall timeout has to end the
    // transfer.
    LoopbackServer server([](Connection& client) { client.waitForClose(); });
    EXPECT_EQ(fetch({.url = server.url(), .stallTimeout = 50ms}).error, "transfer stalled");
    server.stop();
    EXPECT_EQ(fetch({.url = server.url()}).outcome, Outcome::Failed);
}

// Or else a purchase could arrive after the one that has taken its place.
TEST(Http, WhatHasBeenGivenUpNeverArrives) {
    bool arrived = false;
    LoopbackServer server([&](Connection& client) {
        // Outlasts the client's timeout of 600 ms, so the server looks for the request after the
        // client has given it up.
        std::this_thread::sleep_for(700ms);
        arrived = client.hearsAfterCut();
    });
    server.cutLine();
    EXPECT_EQ(fetch({.method = "POST", .url = server.url(), .stallTimeout = 600ms, .newConnection = true}).outcome,
              Outcome::Failed);
    server.stop();
    EXPECT_FALSE(arrived);
}

TEST(Http, RefusesOtherProtocolsAndSmuggledHeaders) {
    // This server would answer either request with "hello", so a refusal must come from the
    // client.
    LoopbackServer server(answerHello);
    EXPECT_EQ(fetch({.url = "file:///etc/hostname"}).outcome, Outcome::Refused);
    // Sent as it stands, the line break in the value would start a second header, X-B.
    EXPECT_EQ(fetch({.url = server.url(), .headers = {{"X-A", "1\r\nX-B: 2"}}}).outcome, Outcome::Refused);
}

TEST(Http, AcceptsOnlyTrustedCertificates) {
    LoopbackServer server(answerHello, LoopbackServer::Security::SelfSigned);
    const TempFolder folder;
    const std::string trusted = folder.path() + "/trusted.pem";
    ASSERT_TRUE(writeFile(trusted, server.certificate()));

    EXPECT_EQ(fetch({.url = server.url("https")}).outcome, Outcome::Refused);
    EXPECT_EQ(fetch({.url = server.url("https")}, trusted).body, "hello");
    // Only the host differs from the call before: a trusted certificate must also fit the name in
    // the address.
    EXPECT_EQ(fetch({.url = replaceAll(server.url("https"), "127.0.0.1", "localhost")}, trusted).outcome,
              Outcome::Refused);
}

TEST(Http, AListenerMayCancelATransferThatEndedInTheSamePoll) {
    const auto transport = makeCurlTransport();
    // The first listener reads `second`, which is set after that listener is registered. This
    // works because listeners wait for poll.
    TransferId second = 0;
    std::string heard;
    transport->send({.url = "file:///a"}, [&](const HttpResponse&) {
        heard += "first ";
        transport->cancel(second);
        // Sending from inside a listener has to work too, and the third answer marks the point
        // where a wrongly delivered "second" would have been heard.
        transport->send({.url = "file:///c"}, [&](const HttpResponse&) { heard += "third"; });
    });
    second = transport->send({.url = "file:///b"}, [&](const HttpResponse&) { heard += "second "; });

    ASSERT_TRUE(pollUntil(*transport, [&] { return heard.ends_with("third"); }));
    EXPECT_EQ(heard, "first third");
}

} // namespace
} // namespace quellan::test
