/*
 * Drives the TinyFB singleton through logins and graph requests with no real extension or server.
 * What it asks of the fake extension and what it calls back land in one EventLog, so a check
 * covers their order too, and taking the log empties it for the next check. The tests dispatch the
 * extension's answers themselves, so these can also come too late.
 */
#include <gtest/gtest.h>

#include <string>
#include <utility>

#include "harness/EventLog.h"
#include "harness/FakeServer.h"
#include "system/config/Deployment.h"
#include "system/social/SocialExtension.h"
#include "system/social/TinyFB.h"

namespace quellan::test {
namespace {

struct FakeExtension : SocialExtension {
    explicit FakeExtension(EventLog& events) : log(events) {}

    bool isSessionOpen() override { return open; }
    void closeSession(bool) override { log.note("close"); }
    // Needs at least one element. Several permissions arrive joined in one text, as
    // "email,friends", and none at all as one empty text, which logs "create ".
    void createSession(const Texts& permissions, bool, bool) override { log.note("create " + permissions.at(0)); }

    EventLog& log;
    // Set by the test alone. closeSession leaves it true, so a login has to go on from the
    // SESSION_CLOSED event.
    bool open = false;
    Hook<SocialExtension> hook{*this};
};

struct SocialTest : testing::Test {
    void report(EventType event, const Value& data = {}) {
        collectGarbage(); // an attempt has to outlast the frame by itself
        SocialEvents::instance().dispatchSimpleXEvent(event, data);
    }

    EventLog log;
    Callback<> done = Callback<>::unowned([this] { log.note("done"); });
    TinyFB& social = TinyFB::instance();
};

TEST_F(SocialTest, WithoutAnExtensionEveryCallStillCallsBack) {
    social.init("app", done);
    social.login(done);
    EXPECT_EQ(log.take(), (Texts{"done", "done"}));
    EXPECT_EQ(social.token(), "");
}

TEST_F(SocialTest, ClosesAnOpenSessionBeforeOpeningANewOne) {
    FakeExtension extension(log);
    extension.open = true;
    social.addPermission("email");
    social.addPermission("friends");

    social.login(done);
    // Nothing is created until the old session is reported closed.
    EXPECT_EQ(log.take(), Texts{"close"});
    report(SocialEvents::SESSION_CLOSED);
    EXPECT_EQ(log.take(), Texts{"create email,friends"});
    report(SocialEvents::SESSION_OPENED, {{"accessToken", "t"}, {"userId", "42"}, {"userName", "Ada"}});
    EXPECT_EQ(log.take(), Texts{"done"});
    EXPECT_EQ(social.token() + social.userID() + social.userName(), "t42Ada");
}

TEST_F(SocialTest, ACancelledLoginCallsBackOnceAndKeepsTheToken) {
    FakeExtension extension(log);
    social.setToken("old");
    social.login(done);
    report(SocialEvents::DIALOG_CANCELLED);
    // The attempt has already ended, so this may neither call back again nor replace "old".
    report(SocialEvents::SESSION_OPENED, {{"accessToken", "late"}});
    EXPECT_EQ(log.take(), (Texts{"create ", "done"}));
    EXPECT_EQ(social.token(), "old");
}

TEST_F(SocialTest, GraphRequestsAlwaysEndInTheirCallback) {
    FakeServer server;
    deployment().socialGraphUrl = "https://graph.test";
    social.setToken("t");
    // With no status given, JSON is data and other text is itself the error. A failing status
    // passes JSON on as the error but wraps plain text in an object, as a transport failure does.
    const std::pair<platform::HttpResponse, std::string> cases[] = {
        {{.body = R"({"id":1})"}, R"(data {"id":1})"},
        {{.body = "plain"}, R"(error "plain")"},
        {{.status = 400, .body = R"({"code":9})"}, R"(error {"code":9})"},
        {{.status = 500, .body = "oops"}, R"(error {"type":"Exception","message":"oops"})"},
        {{.outcome = platform::HttpResponse::Outcome::Failed, .error = "down"},
         R"(error {"type":"TransportError","message":"down"})"},
    };
    const auto note = TinyFB::GraphCallback::unowned([this](const Value& data, const Value& error) {
        log.note(error.isAbsent() ? "data " + data.toJson() : "error " + error.toJson());
    });
    for (const auto& [response, expected] : cases) {
        server.respond("https://graph.test/me", response);
        social.api("me", note, {{"fields", "a b"}});
        collectGarbage();
        server.settle();
        EXPECT_EQ(log.take(), Texts{expected});
    }
    EXPECT_EQ(server.requests().back().http.url, "https://graph.test/me?fields=a%20b&access_token=t");

    // The leading slash is not doubled in the address, and a POST carries the token in its body.
    social.api("/me", {}, {}, "POST");
    EXPECT_EQ(server.requests().back().http.url + " " + server.requests().back().http.body,
              "https://graph.test/me access_token=t");
    EXPECT_EQ(social.getPicUrl("42"), "https://graph.test/42/picture?width=64&height=64");
}

} // namespace
} // namespace quellan::test
