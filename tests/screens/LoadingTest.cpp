// The loading screen and each branch of the automatic login.

#include <gtest/gtest.h>

#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "game/profile/ProfileManager.h"
#include "harness/Printers.h"
#include "harness/UITest.h"
#include "harness/app/Game.h"
#include "platform/Browser.h"
#include "screens/GameModes.h"
#include "screens/loading/ConnectionPopup.h"
#include "screens/loading/Loading.h"
#include "screens/user/Login.h"
#include "screens/user/NewServer.h"
#include "screens/user/ServerList.h"
#include "system/load/LoadingManager.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"
#include "system/network/ServerManager.h"
#include "system/social/TinyFB.h"
#include "system/utils/Globals.h"

namespace quellan::test {
namespace {

// Drives the client's start up to the screen that the automatic login ends on, then checks that
// screen and the requests the server received. Tests first shape what the device knows (a
// registered account, a session, a launch parameter) and only then let time run by waiting. The
// fixture is the game itself and also takes the browser's place, so an opened page ends up in a
// list. The registering helpers clear the server's history, so later counts belong to the login.
class LoadingTest : public testing::Test, public Game, private platform::Browser {
protected:
    template <class Screen>
    void expectArrivalAt() {
        waitFor([] { return XScreen::isScreenOpen<Screen>(); }, "the next screen");
        EXPECT_EQ(XScreen::openScreen<Screen>()->parent(), &Loading::instance());
    }

    /// These two leave the account's login on the device.
    void registerByEmail() {
        createAccount();
        profile.registerUser("Augusta", "augusta@example.org", "engine1843");
        // The history is cleared last, or the requests of the registration would count as part of
        // the login under test.
        forgetRequests();
    }
    void registerSocially() {
        createAccount();
        profile.registerWithFacebook("social-token");
        forgetRequests();
    }

    // Has to be called before the wait that runs the client, since the parameter is read during
    // the start.
    static void launchWith(std::string_view parameter, std::string_view value) {
        Globals::instance().setValue(parameter, value);
    }

    ProfileManager& profile = ProfileManager::instance();
    std::vector<std::string> openedPages;

private:
    void createAccount() {
        profile.createUser();
        server.settle();
    }
    void forgetRequests() {
        // Settling first lets requests still under way arrive; otherwise they would land in the
        // history just cleared.
        server.settle();
        server.clearHistory();
    }
    bool launch(const std::string& address) override {
        openedPages.push_back(address);
        return true;
    }

    // Declared after openedPages, so it is destroyed before the list that launch() writes to.
    Hook<platform::Browser> mBrowser{*this};
};

TEST_F(LoadingTest, AFirstStartLeadsQuietlyToTheLoginScreen) {
    expectArrivalAt<Login>();
    EXPECT_EQ(server.count("user/login"), 1);
    EXPECT_FALSE(shown("uiTxtMessage"));
}

TEST_F(LoadingTest, ARegisteredPlayerLogsInAsStoredEvenWithASession) {
    registerByEmail();
    // A last server is known here, yet the start must stop at the server list and not go there.
    profile.setLastServerData({{"id", 1}, {"url", "http://elsewhere.test"}});
    expectArrivalAt<ServerList>();
    EXPECT_EQ(server.lastParams("user/login")["emailOrName"], "augusta@example.org");
}

TEST_F(LoadingTest, ALaunchTokenWinsOverAStoredSession) {
    registerByEmail();
    // The token is taken now, before the next two lines change the name and the session.
    launchWith("token", profile.token());
    profile.setUserName("Somebody");
    createGuest();
    expectArrivalAt<ServerList>();
    EXPECT_EQ(server.count("user/login"), 0);
    // The name was overwritten above, so reading "Augusta" again proves that the profile came with
    // the token.
    EXPECT_EQ(profile.userName(), "Augusta");
    EXPECT_TRUE(profile.registered());
}

TEST_F(LoadingTest, ARejectedLaunchTokenIsCleared) {
    launchWith("token", "forged");
    expectArrivalAt<Login>();
    // Both places have to be emptied: the session's token and the launch parameter it came from.
    EXPECT_EQ(ServerManager::instance().token(), "");
    EXPECT_FALSE(Globals::instance().getValue("token").truthy());
}

TEST_F(LoadingTest, AGuestResumesTheSessionOnTheLastServer) {
    playToMap();
    EXPECT_EQ(server.count("user/login"), 1);
    EXPECT_FALSE(Loading::existing());
    EXPECT_TRUE(shown("uiBtOpenHabitat"));
}

TEST_F(LoadingTest, AnExpiredSessionFallsBackToTheStoredLogin) {
    createGuest();
    profile.setToken("expired");
    expectArrivalAt<Login>();
    // A resumed session needs one login; the fallback is a second request.
    EXPECT_EQ(server.count("user/login"), 2);
}

TEST_F(LoadingTest, InTheSocialPageTheStoredSocialTokenLogsIn) {
    registerSocially();
    profile.setFacebookToken("social-token");
    launchWith("canvas", "true");
    expectArrivalAt<ServerList>();
    EXPECT_EQ(server.count("user/login"), 0);
}

TEST_F(LoadingTest, AnUnknownSocialIdentityStartsAnew) {
    // Registering first gives the checks at the end something to lose: token, id and registration
    // must all be gone.
    registerByEmail();
    profile.setFacebookToken("a stranger");
    launchWith("canvas", "true");
    expectArrivalAt<NewServer>();
    EXPECT_EQ(profile.token(), "");
    EXPECT_EQ(profile.id(), 0);
    EXPECT_FALSE(profile.registered());
}

TEST_F(LoadingTest, AnInvalidSocialTokenIsRenewedOnce) {
    server.fail("user/facebook/login", Errors::INVALID_FB_TOKEN);
    profile.setFacebookToken("stale");
    // The profile holds the stale token and TinyFB the fresh one, so the last request shows which
    // was used.
    TinyFB::instance().setToken("fresh");
    launchWith("canvas", "true");
    expectArrivalAt<NewServer>();
    // One request with each token; a third would mean that the renewal repeats.
    EXPECT_EQ(server.count("user/facebook/login"), 2);
    EXPECT_EQ(server.lastParams("user/facebook/login")["token"], "fresh");
}

TEST_F(LoadingTest, WithoutAnySocialTokenTheGamesPageOpens) {
    launchWith("canvas", "true");
    waitFor([&] { return !openedPages.empty(); }, "the browser");
    EXPECT_EQ(server.count("user/login"), 0);
}

TEST_F(LoadingTest, ASlowLoginShowsOnePopUpUntilItIsAnswered) {
    server.hold("user/login");
    waitForElement("uiBtReload");
    // The reference is kept to compare the pop-up later and to ask it whether it is still valid.
    const Ref<ConnectionPopup> popUp = XScreen::openScreen<ConnectionPopup>();
    EXPECT_TRUE(layoutIsSound(*this, popUp));
    savePng("connection-popup");
    run(3000);
    // Comparing the object itself also catches a second pop-up that replaced the first.
    EXPECT_EQ(XScreen::openScreen<ConnectionPopup>(), popUp.get());
    server.release("user/login");
    expectArrivalAt<Login>();
    waitFor([&] { return !popUp->valid(); }, "the pop-up to close");
}

TEST_F(LoadingTest, WithoutAServerThePlayerIsToldAndCanTryAgain) {
    server.makeUnreachable("user/login");
    expectArrivalAt<Login>();
    settle();
    EXPECT_NE(text("uiTxtMessage"), "");
}

TEST_F(LoadingTest, AGuestWhoseServerIsDownCanTryAgainAndKeepsTheGame) {
    createGuest();
    const std::string token = profile.token();
    server.makeUnreachable("user/login");
    // The first round retries against a dead server and must bring the message back; the second
    // retries once it answers.
    for (const bool serverIsBack : {false, true}) {
        waitFor([] { return showsText(Loca::translate("SID_GUEST_SERVER_UNREACHABLE")); }, "the message");
        settle();
        savePng("guest-retry");
        EXPECT_EQ(profile.token(), token);
        if (serverIsBack) {
            server.forget("user/login");
        }
        tap("uiBtOk");
        // Without this pause the next round could find the old message still up.
        run(400);
    }
    waitForElement("uiBtMoney");
}

TEST_F(LoadingTest, ShowsProgressAndPagesThroughTheTips) {
    createGuest();
    server.hold("config/data");
    waitForElement("uiTxtLoading");
    LoadingManager& cache = LoadingManager::instance();
    // However far the byte count is raised, the text must stop at 100 percent.
    cache.setTotalBytes(cache.totalBytes() + 100'000'000);
    frame();
    EXPECT_EQ(text("uiTxtLoading"), Loca::percentage(100));
    savePng("loading");

    std::set<std::string> tips;
    // Ends at the first tip seen before, so ten tips in the set mean ten taps until the pages
    // repeat.
    while (tips.insert(text("uiTxtHint")).second) {
        EXPECT_TRUE(layoutIsSound(*this, &Loading::instance()));
        tap("uiBtLeft");
    }
    EXPECT_EQ(tips.size(), 10u);
}

} // namespace
} // namespace quellan::test
