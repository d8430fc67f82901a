/*
 * Follows launch parameters from the command line into the running client. Parsing is checked on
 * its own first; then a Client is built from given parameters and a described device, and the
 * singletons it has set up are read back. The tests that start a client declare the FakeServer
 * before it, so the server exists when the client starts and is destroyed after it. The last test
 * builds Main directly on a headless window and lets its own loop decide when to stop.
 */
#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "harness/FakeServer.h"
#include "harness/Printers.h"
#include "harness/app/Client.h"
#include "system/app/Stage.h"
#include "system/config/Deployment.h"
#include "system/locale/LocalisationManager.h"
#include "system/network/ServerManager.h"
#include "system/utils/Globals.h"

namespace quellan::test {
namespace {

CommandLine parse(std::vector<std::string_view> arguments) {
    return CommandLine::parse(arguments);
}

TEST(CommandLine, TakesNamedValuesAndRefusesTheRest) {
    // The first equals sign ends the name, so "--root=a=b" gives root the value "a=b". An empty
    // value is kept, not dropped.
    EXPECT_EQ(parse({"--lang=", "--root=a=b", "--version=9"}).parameters,
              (LaunchParameters{{"lang", ""}, {"root", "a=b"}, {"version", "9"}}));
    EXPECT_EQ(parse({"--lang=de-DE", "--help"}).action, CommandLine::Action::ShowHelp);
    // Without a value this is a request to show the version; "--version=9" above is an ordinary
    // parameter.
    EXPECT_EQ(parse({"--version"}).action, CommandLine::Action::ShowVersion);
    // A name without a value, a value without a name, a word without dashes and an empty argument.
    for (const char* wrong : {"--lang", "--=secret", "token=secret", ""}) {
        EXPECT_EQ(parse({wrong}).action, CommandLine::Action::ShowError) << wrong;
        // The message may say what is wrong but must not repeat the value that was passed.
        EXPECT_EQ(parse({wrong}).error.find("secret"), std::string::npos);
    }
}

TEST(Launch, WithoutParametersFollowsTheDeploymentAndTheDevice) {
    FakeServer server;
    // An empty language counts as none, so the device decides, and its de-AT leads to de-DE.
    Client client({.parameters = {{"lang", ""}}, .device = {.languages = {"de-AT"}}});
    EXPECT_EQ(ServerManager::instance().masterServerUrl(), deployment().masterUrl);
    EXPECT_EQ(ServerManager::instance().version(), "1.7.0");
    EXPECT_EQ(LocalisationManager::instance().language(), "de-DE");
    EXPECT_EQ(Globals::instance().getValue("FacebookAppID"), deployment().socialAppId);
    // The fallback is true, so a false here must come from a value that was really set.
    EXPECT_FALSE(Globals::instance().getBool("lowProfile", true));
    EXPECT_EQ(Stage::instance().frameRate(), 60);
    EXPECT_TRUE(client.window().keepAwake());
}

TEST(Launch, ParametersChooseServersAndLanguageButNotTheBuiltInValues) {
    const std::string testMaster = deployment().testMasterUrls.at(1);
    FakeServer server;
    Client client({.parameters = {{"lang", "en-US"},
                                  {"masterUrl", testMaster},
                                  {"accountUrl", ""},
                                  {"version", "9"},
                                  {"ambient", "1"},
                                  {"colony", "4"}},
                   .device = {.os = "iPhone OS 7 iPad2,1", .languages = {"de-DE"}}});
    const Globals& globals = Globals::instance();
    EXPECT_EQ(ServerManager::instance().masterServerUrl(), testMaster);
    EXPECT_EQ(ServerManager::instance().userServerURL(), "");
    EXPECT_EQ(LocalisationManager::instance().language(), "en-US");
    // The social app goes with the chosen master: a test master brings the test app.
    EXPECT_EQ(globals.getValue("FacebookAppID"), deployment().socialTestAppId);
    // Built-in values win: the "9" and the "1" passed above are ignored, while colony, which is
    // not built in, arrives as the string "4".
    EXPECT_EQ(globals.getValue("version"), "Local");
    EXPECT_EQ(globals.getValue("ambient"), 0.2);
    EXPECT_EQ(globals.getValue("colony"), "4");
    EXPECT_TRUE(globals.getBool("lowProfile"));
}

TEST(MainLoop, RunsUntilTheWindowIsClosed) {
    FakeServer server;
    FakeClock clock;
    const auto window = std::make_shared<platform::HeadlessWindow>();
    Main client(window);
    int frames = 0;
    Stage::instance().addXEventListener(Stage::ENTER_FRAME, Listener::unowned([&] {
                                            // The close is posted in the third frame and takes
                                            // effect after the fourth.
                                            if (++frames == 3) {
                                                window->post({.kind = platform::WindowEvent::Kind::Close});
                                            }
                                        }));
    client.run();
    EXPECT_EQ(frames, 4);
}

} // namespace
} // namespace quellan::test
