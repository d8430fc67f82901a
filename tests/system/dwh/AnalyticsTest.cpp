/*
 * Follows tracking calls to a fake server and checks which of two services gets them and in what
 * form. The web service receives its data in the query of a POST, the game service as parameters
 * that can be read back as JSON. The tests name the services first and then call init, because
 * events tracked before that are lost. Game events also need a registered player.
 */
#include <gtest/gtest.h>

#include <stdexcept>
#include <string>
#include <string_view>

#include "harness/EventLog.h"
#include "harness/FakeServer.h"
#include "harness/Printers.h"
#include "harness/Warnings.h"
#include "support/Text.h"
#include "system/basic/UncaughtErrors.h"
#include "system/browsergame/LocalRecord.h"
#include "system/config/Deployment.h"
#include "system/dwh/TrackingManager.h"
#include "system/network/ServerManager.h"
#include "system/utils/Globals.h"

namespace quellan::test {
namespace {

constexpr const char* COLLECT = "https://web.test/collect";
constexpr const char* DESIGN = "https://game.test/gamekey/design";

struct AnalyticsTest : testing::Test {
    void nameTheServices() {
        deployment().applicationId = "test.app";
        deployment().webAnalyticsUrl = COLLECT;
        deployment().gameAnalyticsUrl = "https://game.test";
        deployment().gameAnalyticsGameKey = "gamekey";
        Globals::instance().setValue("GoogleAnalyticsTrackingID", "T-1");
        LocalRecord::instance().set(LocalRecord::KEY, "k");
    }

    void registerPlayer() {
        LocalRecord::instance().set(LocalRecord::IS_REGISTERED, true);
        LocalRecord::instance().set(LocalRecord::ACCOUNT_ID, 12345678);
    }

    /// The web hits since the last time, without the parameters that all of them share.
    Texts takeHits() {
        // The tail expected on each web hit. The k in it is the local record's key, and T-1 is the
        // tracking id from the globals.
        constexpr std::string_view COMMON =
            "&v=1&cid=k&uid=k&tid=T-1&ds=app&sr=1280x720&aid=test.app&av=1.7.0&an=Quellan";
        Texts hits;
        for (const auto& request : server.requests()) {
            if (request.path == COLLECT) {
                // Joining method and body checks two things at once: the method is POST and the
                // body is empty.
                EXPECT_EQ(request.http.method + request.http.body, "POST");
                EXPECT_TRUE(request.http.url.ends_with(COMMON)) << request.http.url;
                hits.push_back(replaceAll(split(request.http.url, "?")[1], COMMON, ""));
            }
        }
        // Empties the server's history, so the next call returns newer hits only.
        server.clearHistory();
        return hits;
    }

    FakeServer server;
    TrackingManager& tracking = TrackingManager::instance();
};

TEST_F(AnalyticsTest, NothingLeavesTheMachineByDefault) {
    // Registration alone sends nothing, as long as no service has an address.
    registerPlayer();
    tracking.init();
    tracking.trackEvent("a", "b", "c");
    EXPECT_EQ(server.paths(), Texts{});
}

TEST_F(AnalyticsTest, EachInitOpensAWebSession) {
    nameTheServices();
    tracking.trackEvent("too", "early", "");
    tracking.init();
    EXPECT_EQ(takeHits(), Texts{"t=event&ec=session&ea=start&sc=start&dr="});

    Globals::instance().setValue("referrer", "a&b");
    // A second init closes the running web session before it opens the next. The new referrer is
    // escaped, a&b becoming a%26b, so that it cannot split the query.
    tracking.init();
    tracking.flush();
    tracking.trackPageView("Shop");
    EXPECT_EQ(server.count(DESIGN), 0) << "the player is not registered";
    EXPECT_EQ(takeHits(), (Texts{"t=event&ec=session&ea=stop&sc=end", "t=event&ec=session&ea=start&sc=start&dr=a%26b",
                                 "t=screenview&dp=Shop&dt=Shop&cd=Shop"}));
}

TEST_F(AnalyticsTest, RegisteredPlayersReachBothServices) {
    nameTheServices();
    registerPlayer();
    tracking.init();
    // Throws away the hit that opened the session, so that the checks below see their own events
    // alone.
    takeHits();

    tracking.trackEvent("error", "websocket", "IO error", 1);
    Value event = server.lastParams(DESIGN);
    // The session id is kept for the comparison further down and taken out of the event, which
    // leaves a JSON text with fixed content.
    const Value session = event["sessionId"];
    event.erase("sessionId");
    EXPECT_EQ(event.toJson(),
              R"({"eventId":"error","value":1,"area":"websocket","userId":"12345678","build":"1.7.0"})");
    EXPECT_EQ(takeHits(), Texts{"t=event&ec=error&ea=websocket&el=IO%20error&ev=1"});

    tracking.init();
    tracking.trackPageView("Shop");
    EXPECT_EQ(server.lastParams(DESIGN)["eventId"], "pageview");
    // The second init began a new web session, but the game service still sees the same session
    // id.
    EXPECT_EQ(server.lastParams(DESIGN)["sessionId"], session);

    const ExpectWarning stillReported("boom");
    // The same error is raised twice and reaches the game service once.
    guarded([] { throw std::runtime_error("boom"); });
    guarded([] { throw std::runtime_error("boom"); });
    EXPECT_EQ(server.count("https://game.test/gamekey/error"), 1);
    EXPECT_EQ(server.lastParams("https://game.test/gamekey/error")["message"], "boom");
}

TEST_F(AnalyticsTest, AFailedRequestIsReportedWithoutItsSecrets) {
    nameTheServices();
    tracking.init();
    takeHits();
    // The server's answer repeats both the password and the session token, as a careless error
    // message might.
    server.respond("user/login", {.body = R"({"error":{"code":4,"m":"d1gest s3ssion"}})"});
    ServerManager::instance().setToken("s3ssion");
    ServerManager::instance().call("user/login", {{"password", "d1gest"}});
    // Lets the answer arrive first, since the failure is tracked from it.
    server.settle();

    // Both values are masked before the message is escaped for the label, while the path and the
    // error code stay readable.
    const std::string label = platform::urlEncode(R"(/api/user/login {"code":4,"m":"*** ***"})");
    EXPECT_EQ(takeHits(), Texts{"t=event&ec=error&ea=WRONG_CREDENTIALS&el=" + label + "&ev=1"});
}

} // namespace
} // namespace quellan::test
