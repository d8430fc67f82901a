/*
 * Checks how the application reacts to its window, to uncaught errors, to logging off, to an exit
 * and to a surrounding web page. Except for the exit test, each test sets up a `FakeServer` and
 * then a `Client` in front of it. Posted window events take effect in the `frame` that follows, so
 * the singletons are inspected only after it.
 */
#include "app/AppManager.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <string>
#include <string_view>
#include <tuple>
#include <utility>

#include "game/profile/ProfileManager.h"
#include "harness/EventCounter.h"
#include "harness/FakeServer.h"
#include "harness/Printers.h"
#include "harness/RawInput.h"
#include "harness/Warnings.h"
#include "harness/app/Client.h"
#include "platform/PageBridge.h"
#include "system/app/Stage.h"
#include "system/config/Deployment.h"
#include "system/network/ServerManager.h"
#include "system/sound/SoundManager.h"

namespace quellan::test {
namespace {

using Kind = platform::WindowEvent::Kind;

TEST(AppManager, RestsInTheBackgroundAndComesBack) {
    FakeServer server;
    Client client(
        {.device = {
             .manufacturer = "Android Linux", .runtimeVersion = "AND 17,1,0,144", .supportsImmersiveMode = true}});
    BaseApp& app = BaseApp::current();
    const EventCounter deactivations(app, BaseApp::DEACTIVATE);
    const EventCounter activations(app, BaseApp::ACTIVATE);
    // Posts each event twice, so that the counts below also show that a repeated event is not
    // announced again. The tuple holds the active flag, the frame rate, the application's mute
    // flag and whether the screen is kept awake.
    const auto stateAfter = [&](Kind kind) {
        client.window().post({.kind = kind});
        client.window().post({.kind = kind});
        client.frame();
        return std::tuple(app.active(), Stage::instance().frameRate(), SoundManager::instance().isMuted(),
                          client.window().keepAwake());
    };

    EXPECT_EQ(stateAfter(Kind::Deactivate), std::tuple(false, 1, true, false));
    EXPECT_EQ(stateAfter(Kind::Activate), std::tuple(true, 30, false, true));
    // Four events were posted up to here, but only two of them changed anything.
    EXPECT_EQ(std::pair(deactivations.count(), activations.count()), std::pair(1, 1));

    // With the wish withdrawn, coming back restores the frame rate and the sound but no longer
    // keeps the screen awake.
    app.setKeepAwake(false);
    stateAfter(Kind::Deactivate);
    EXPECT_EQ(stateAfter(Kind::Activate), std::tuple(true, 30, false, false));
    EXPECT_TRUE(client.window().immersive());
    // The numbers come from the runtime version "AND 17,1,0,144": the first, the second and the
    // fourth.
    EXPECT_EQ(std::tuple(app.majorVersion(), app.minorVersion(), app.buildNumber()), std::tuple(17, 1, 144));
    EXPECT_EQ(BaseApp::androidVersion(), 1007000);
}

TEST(AppManager, FullScreenFollowsTheWindowsReport) {
    FakeServer server;
    Client client;
    AppManager& app = AppManager::instance();
    const EventCounter changes(app, BaseApp::FULLSCREEN_CHANGE);
    // The first toggle has to enter full screen and the second has to leave it, which makes two
    // change events in all.
    for (const bool expected : {true, false}) {
        app.toggleFullScreen();
        client.frame();
        EXPECT_EQ(app.isFullScreen(), expected);
    }
    EXPECT_EQ(changes.count(), 2);
}

TEST(AppManager, AnUncaughtErrorGoesToTheBuiltInServerAndTheClientGoesOn) {
    FakeServer server;
    Client client;
    const ExpectWarning warning("no luck");
    // The chosen server differs from the built-in one, so the address checked at the end tells
    // which of the two received the report.
    ServerManager::instance().setGameServerURL("http://chosen.test");
    ProfileManager::instance().setId(42);
    Stage::instance().addXEventListener(Stage::KEY_DOWN,
                                        Listener::unowned([] { throw std::runtime_error("no luck"); }));
    const EventCounter releases(Stage::instance(), Stage::KEY_UP);
    client.window().post({.kind = Kind::KeyDown, .keyCode = 'A'});
    client.window().post({.kind = Kind::KeyUp, .keyCode = 'A'});
    client.frame();

    // The release was posted behind the press whose listener throws, so a count of 1 shows that
    // the frame's remaining events are still handled.
    EXPECT_EQ(releases.count(), 1);
    ASSERT_EQ(server.count("clientlog/log"), 1);
    // The whole text is compared, so a field added to the report, or moved within it, fails here
    // too. The player is the 42 set above.
    EXPECT_EQ(server.lastParams("clientlog/log").toJson(),
              R"({"logType":1,"data":{"errorId":-1,"message":"no luck","playerId":42,"trace":null}})");
    EXPECT_EQ(server.requests().back().http.url, deployment().gameUrl + "/api/clientlog/log");
}

TEST(AppManager, AnErrorInEveryFrameIsReportedOnceAMinute) {
    FakeServer server;
    Client client;
    const ExpectWarning warning("again");
    Stage::instance().addXEventListener(Stage::ENTER_FRAME,
                                        Listener::unowned([] { throw std::runtime_error("again"); }));
    // In 90 seconds one report falls to the first error and one to a minute later. A third would
    // need 120 seconds.
    client.run(90000, 1000);
    EXPECT_EQ(server.count("clientlog/log"), 2);
}

TEST(AppManager, OnlyTheOwnLogOffOfAnUnregisteredPlayerErasesTheCredentials) {
    struct Case {
        bool registered;
        bool forced;
        bool keepsCredentials;
    };
    // Only the middle case loses the name and the password: the player is not registered and logs
    // off without being forced. Each case gets its own server and client, so that nothing carries
    // over from the one before.
    for (const auto [registered, forced, keepsCredentials] :
         {Case{true, false, true}, {false, false, false}, {false, true, true}}) {
        FakeServer server;
        Client client;
        ProfileManager& profile = ProfileManager::instance();
        profile.setRegistered(registered);
        profile.setUserLoginName("ada");
        profile.setPassword("secret");
        profile.setToken("session");
        if (forced) {
            Hook<SessionControl>::get().endSession();
        } else {
            BaseApp::current().logOff();
        }
        EXPECT_EQ(profile.hasLoginUserName(), keepsCredentials);
        EXPECT_EQ(profile.password(), keepsCredentials ? "secret" : "");
        // The token follows another rule than the password: logging off clears it even for a
        // registered player, while a forced end leaves it in place.
        EXPECT_EQ(profile.token(), forced ? "session" : "");
        EXPECT_TRUE(Stage::instance().exitRequested());
    }
}

TEST(AppManager, AListenerCanPreventTheExit) {
    Stage::instance().addXEventListener(Stage::EXITING,
                                        Listener::unowned([](StageEvent& event) { event.preventDefault(); }));
    // `exit` sends `EXITING` before anything else is decided, and a prevented event leaves the
    // stage without an exit request.
    BaseApp::current().exit();
    EXPECT_FALSE(Stage::instance().exitRequested());
}

TEST(AppManager, InAWebPageItTakesTheFocusAndF5Reloads) {
    struct Page : platform::PageBridge {
        bool available() const override { return true; }
        // The quote shows whether the identifier is escaped on its way into a statement: a"b has
        // to arrive as a\"b, or it would end the string early.
        std::string elementId() const override { return "a\"b"; }
        void evaluate(std::string_view statement) override { script += statement; }
        void call(std::string_view function, std::string_view) override { lastCall = function; }

        std::string script;
        std::string lastCall;
    } page;
    // In place before the client is built, so that statements evaluated during its start are
    // caught as well.
    const Hook<platform::PageBridge> hook(page);
    FakeServer server;
    Client client;
    input::keyDown(platform::keys::F5);
    EXPECT_NE(page.script.find(R"(getElementById("a\"b").focus())"), std::string::npos) << page.script;
    EXPECT_NE(page.script.find("window.BrowserAS"), std::string::npos);
    EXPECT_EQ(page.lastCall, "BrowserAS.refresh");
}

} // namespace
} // namespace quellan::test
