/*
 * Takes the client from the login form through the server list, the all-time ranking and the
 * choice of a colony to the loading of the game. The server's answers are prepared, held back,
 * lost or refused before a screen opens or a button is pressed, and the tests then look at the
 * requests sent, the tokens held and what is shown. Most tests share a fixture that starts at the
 * login form and can jump to a later screen with open. Request counts depend on when the history
 * was last cleared.
 */
#include <gtest/gtest.h>

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/profile/ProfileManager.h"
#include "harness/LayoutCheck.h"
#include "harness/Printers.h"
#include "harness/RawInput.h"
#include "harness/app/Game.h"
#include "platform/window/Keys.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/ShortInfo.h"
#include "screens/loading/Loading.h"
#include "screens/user/Login.h"
#include "screens/user/MetaList.h"
#include "screens/user/NewServer.h"
#include "screens/user/SelectColony.h"
#include "screens/user/SelectColonyContainer.h"
#include "screens/user/ServerContainer.h"
#include "screens/user/ServerList.h"
#include "screens/user/StartFlow.h"
#include "system/UI/XText.h"
#include "system/UI/XTextInput.h"
#include "system/gfx/RenderManager.h"
#include "system/locale/Loca.h"
#include "system/network/ServerManager.h"
#include "system/social/TinyFB.h"
#include "system/utils/Globals.h"

namespace quellan::test {

namespace {

// A known server has a lastTimeActive other than zero. The start is given in seconds before now:
// day 81 becomes -6,998,400.
Value serverEntry(const std::string& host, bool known, double day = 1, bool online = true) {
    return {{"name", host}, {"url", "http://" + host}, {"lastTimeActive", known ? 7 : 0}, {"online", online},
            {"era", 0},     {"started", -day * 86400}};
}

// The Game base starts the client, and the constructor waits for the login form, so each test may
// touch it at once.
class StartFlowTest : public testing::Test, public Game {
protected:
    StartFlowTest() { waitForElement("uiBtPlay"); }

    template <class Screen>
    void open() {
        // The first settle lets the screen appear and send its requests, server.settle lets the
        // answers come, and the second shows them. Prepare answers before calling this.
        StartFlow::show(make<Screen>());
        settle();
        server.settle();
        settle();
    }

    void logIn(std::string_view name, std::string_view password) {
        type("uiName", name);
        type("uiPassword", password);
        key(platform::keys::ENTER);
        settle();
    }

    template <class Row>
    static std::vector<Row*> rows() {
        return element<XList>("uiList").rows<Row>();
    }

    // Bases are built before members, so the client already runs when this reference is taken.
    ProfileManager& profile = ProfileManager::instance();
};

TEST_F(StartFlowTest, AFailedLoginSaysWhyAndChangesNothing) {
    // A copy, to be compared after the failures. The empty form is sent too, and the second tap on
    // uiBtOk closes the pop-up, without which the next login could not be typed.
    const Value record = profile.data();
    tap("uiBtOk");
    settle();
    EXPECT_EQ(server.lastParams("user/login")["emailOrName"], "");
    EXPECT_TRUE(showsText(Loca::translate("SID_ERROR_INVALID_ACCOUNT_DATA")));
    tap("uiBtOk");
    settle();

    server.makeUnreachable("user/login");
    logIn("Nobody", "secret");
    waitFor([] { return showsText(Loca::translate("SID_ERROR_SERVICE_NOT_FOUND")); });
    EXPECT_EQ(profile.data(), record);
    EXPECT_EQ(profile.password(), "");
}

TEST_F(StartFlowTest, OnePlanetStandsStillWhileTheScreensChange) {
    // Finds the planets by their "uiHook" child and leaves out screens that are still arriving.
    // During a change two screens exist, and exactly one planet may remain in this list.
    const auto planets = [] {
        std::vector<double> places;
        forEachShown(Root::instance(), [&](XDisplayObject& element) {
            if (element.name() == "uiHook" && !element.ancestor<XScreen>()->arriving()) {
                places.push_back(drawnBox(*element.parent()).x);
            }
        });
        return places;
    };
    const double place = drawnBox(element("uiPlanet")).x;
    for (const char* button : {"uiBtPlay", "uiBtClose"}) {
        tap(button);
        // Checks every frame of the change, because a planet that doubles or jumps for a single
        // frame would be gone by the end.
        for (int i = 0; i < 25; ++i) {
            frame();
            RenderManager::instance().draw(); // with what has arrived since the frame was drawn
            const std::vector<double> places = planets();
            ASSERT_EQ(places.size(), 1U) << button << ", frame " << i;
            EXPECT_NEAR(places.front(), place, 1) << button << ", frame " << i;
        }
    }
    Loading::instance().showBlock(true);
    frame();
    EXPECT_EQ(planets().size(), 1U) << "while the game loads";
}

TEST(LoginPicture, TwoPasswordsOfOneLengthLookAlikeWhileTypedAndAfterwards) {
    Game game({.width = 320, .height = 180, .pixels = true});
    game.waitForElement("uiPassword");
    // The clock stands still, and with it the caret and the scenery.
    const auto picturesOf = [&game](const char* name, std::string_view typed) {
        XTextInput& field = game.element<XTextInput>(name);
        field.setPlainText("");
        field.showTextInput();
        input::type(typed);
        game.frame(0);
        const platform::Picture open = game.picture();
        field.showTextInput(false);
        game.frame(0);
        return std::pair(open.pixels, game.picture().pixels);
    };
    // Both words have six letters. The name field is the counter-check: there the pictures must
    // differ, which proves that the comparison would notice readable letters in the password
    // field.
    for (const auto& [name, secret] : {std::pair("uiName", false), {"uiPassword", true}}) {
        const auto one = picturesOf(name, "secret");
        const auto other = picturesOf(name, "HIDDEN");
        EXPECT_EQ(one.first == other.first, secret) << name << " while typed";
        EXPECT_EQ(one.second == other.second, secret) << name << " afterwards";
    }
}

TEST_F(StartFlowTest, AnErrorPopUpTakesTheKeyboardFromTheFormBelowIt) {
    // The history is cleared first, so each count below covers three presses. One of them logs in
    // and is refused; the pop-up must keep the others from the form below, or the count would be
    // higher.
    const auto pressEnterThrice = [&] {
        server.clearHistory();
        for (int presses = 0; presses < 3; ++presses) {
            key(platform::keys::ENTER);
            run(500);
        }
    };
    type("uiName", "Nobody");
    type("uiPassword", "wrong");
    pressEnterThrice();
    savePng("login-refused");
    EXPECT_FALSE(element<XTextInput>("uiPassword").isInputMode()) << "an open field is drawn over all else";
    EXPECT_EQ(server.count("user/login"), 1);

    server.answer("servers", Value::array({serverEntry("first", true)}));
    open<ServerList>();
    pressEnterThrice();
    EXPECT_EQ(server.count("user/login"), 1);
    tap("uiBtOk"); // the pop-up's
    run(1000);
    // With the pop-up closed, Enter reaches the server list again: one new attempt, then the next
    // pop-up stops the rest.
    pressEnterThrice();
    EXPECT_EQ(server.count("user/login"), 1);
}

TEST_F(StartFlowTest, AFormThatClosesTakesItsOpenFieldAlong) {
    type("uiName", "Adele");
    // The reference keeps hold of the field past close(). One frame later the form is still fading
    // and the field still valid, but it must no longer take input.
    const Ref<XTextInput> input = &element<XTextInput>("uiName");
    XScreen::openScreen<Login>()->close();
    frame();
    EXPECT_TRUE(input->valid()) << "the form is still fading";
    EXPECT_FALSE(input->isInputMode());
}

TEST_F(StartFlowTest, RemembersThePasswordOnlyWhenAskedAndLoggingOutDropsTheToken) {
    server.addPlayer("Adele");
    logIn("Adele", StandinLink::PASSWORD);
    waitForElement("uiTxtServerName");
    EXPECT_EQ(profile.password(), StandinLink::PASSWORD);

    // Closing the server list logs out: the token goes, while name and password stay in the form.
    // That is why uiBtOk alone logs in again, this time with the box unticked, and the password is
    // forgotten.
    tap("uiBtClose");
    waitForElement("uiBtPlay");
    EXPECT_EQ(ServerManager::instance().token(), "");
    EXPECT_EQ(text("uiName"), "Adele");
    EXPECT_FALSE(shown("uiHelpBlock"));

    tap("uiChkRememberPW");
    tap("uiBtOk");
    waitForElement("uiTxtServerName");
    EXPECT_EQ(profile.password(), "");
}

TEST_F(StartFlowTest, HoldingEnterLogsInButEntersNoServer) {
    server.addPlayer("Adele");
    type("uiName", "Adele");
    type("uiPassword", StandinLink::PASSWORD);
    server.clearHistory();
    input::keyDown(platform::keys::ENTER);
    // Sixty repeats at 33 ms hold the key for about two seconds, well past the opening of the
    // server list. Entering a server would send another user/login, so a count of one shows that
    // the repeats did nothing there.
    for (int repeats = 0; repeats < 60; ++repeats) {
        run(33);
        input::repeatKey(platform::keys::ENTER);
    }
    EXPECT_TRUE(XScreen::isScreenOpen<ServerList>());
    EXPECT_EQ(server.count("user/login"), 1);
}

TEST_F(StartFlowTest, ServersComeKnownFirstAndClosedRoundsTakeNoNewcomers) {
    // Known servers move to the front, and within each group the server's order stays. Newcomers
    // may still join on day 80 but not on day 81, while a known player may enter on day 81. An
    // offline server is closed even to those who know it.
    server.answer("servers",
                  Value::array({serverEntry("new-endgame", false, 81), serverEntry("offline", true, 1, false),
                                serverEntry("known-endgame", true, 81), serverEntry("new-over", false, 85),
                                serverEntry("new", false, 80)}));
    open<ServerList>();
    std::vector<std::string> seen;
    for (ServerContainer* row : rows<ServerContainer>()) {
        seen.push_back(row->findText("uiTxtServerName")->text() + (row->clickable() ? " open" : ""));
        EXPECT_FALSE(row->selected());
    }
    EXPECT_EQ(seen, (std::vector<std::string>{"offline", "known-endgame open", "new-endgame", "new-over", "new open"}));
    key(platform::keys::ENTER);
    EXPECT_TRUE(showsText(Loca::translate("SID_SI_SELECT_SERVER_FIRST")));
}

TEST_F(StartFlowTest, TheServerStaysWhileItsLoginRuns) {
    server.answer("servers", Value::array({serverEntry("first", true), serverEntry("second", true)}));
    // Held for the whole test, so both logins stay unanswered: the one by name and then the one to
    // the server.
    server.hold("user/login");
    tap("uiBtOk");
    EXPECT_FALSE(element("uiBtOk").enabled()) << "the login by name";
    open<ServerList>();
    server.clearHistory();
    tap("uiBtOk");
    EXPECT_FALSE(element("uiBtOk").enabled());
    tap(rows<ServerContainer>()[1]);
    tap("uiBtOk");
    key(platform::keys::ENTER);
    EXPECT_EQ(ServerManager::instance().gameServerURL(), "http://first");
    EXPECT_EQ(Globals::instance().getValue("socketAdress"), "ws://first/ws");
    EXPECT_EQ(server.count("user/login"), 1);
}

TEST_F(StartFlowTest, TheServerListAndTheAllTimeRankingShowTheScores) {
    const Value leader = {{"userId", 9}, {"name", "Adele"}, {"bestRank", 2}, {"xp", 870}};
    server.answer("servers", Value::array({serverEntry("first", true)}));
    // One answer feeds both screens: the position and own score go to the server list, the rows to
    // the ranking.
    server.answer("scores/list",
                  {{"pos", 12}, {"all", 40}, {"ownScore", {{"xp", 345}}}, {"scores", Value::array({leader})}});
    open<ServerList>();
    EXPECT_EQ(element<XText>("uiTxtMetaRank").text(), "12 / 40");
    EXPECT_EQ(element<XText>("uiTxtMetaScore").text(), "345");
    tap("uiBtMetaList");
    EXPECT_EQ(waitForElement("uiTxtXP").parent()->findText("uiTxtName")->text(), "Adele");
    EXPECT_EQ(element<XText>("uiTxtXP").text(), "870");
}

TEST_F(StartFlowTest, TheAllTimeRankingPagesUpToItsEndAndLeadsBack) {
    server.answer("servers", Value::array({serverEntry("first", true)}));
    server.answer("scores/list", {{"pos", 1}, {"all", 40}});
    open<ServerList>();
    server.holdAnswers("scores/list");
    tap("uiBtMetaList");
    waitForElement("uiBtDown");
    // A page has 16 rows, so the first press leads to 16. The next would be 32, but the last full
    // page of 40 starts at 40 - 16 = 24, and a further press stays there.
    for (const int start : {16, 24, 24}) {
        tap("uiBtDown");
        EXPECT_EQ(server.lastParams("scores/list")["from"], start);
        server.releaseAnswers("scores/list"); // The first press comes before any answer.
    }
    tap("uiBtClose");
    waitForElement("uiBtMetaList");
    const Root& root = Root::instance();
    // The server list must return beneath the layer for short notices, or it would cover them.
    EXPECT_LT(root.getChildIndex(XScreen::openScreen<ServerList>()), root.getChildIndex(&ShortInfo::instance()));

    tap("uiBtMetaList");
    settle();
    // The ranking leads back to the server list when it closes, but not when everything is being
    // taken down: no new screen may open then.
    Root::instance().dispose(); // as at shutdown
    EXPECT_FALSE(XScreen::isScreenOpen<ServerList>());
}

TEST_F(StartFlowTest, AnAnswerThatAnOutageHasDelayedLeavesALaterChoiceAlone) {
    server.answer("servers", Value::array({serverEntry("first", true), serverEntry("second", true)}));
    server.answer("scores/list", {{"pos", 1}, {"all", 40}});
    open<ServerList>();
    // Both refreshes lose their answers and are served late. Six seconds are enough for them to
    // arrive after the second server has been chosen, and the choice must survive the rebuilt
    // list.
    server.loseAnswers("servers", 2);
    tap("uiBtRefresh");
    run(1000);
    tap("uiBtRefresh");
    run(1000);
    tap(rows<ServerContainer>()[1]);
    run(6000);
    EXPECT_TRUE(rows<ServerContainer>()[1]->selected());

    tap("uiBtMetaList");
    waitForElement("uiBtDown");
    server.answer("scores/list", {{"all", 40}, {"scores", Value::array({{{"userId", 9}, {"name", "Adele"}}})}});
    server.loseAnswers("scores/list", 2);
    // The page further down is asked for first and its answer comes late. The last wish was the
    // first page, so the rank shown must be 1.
    tap("uiBtDown");
    run(1000);
    tap("uiBtFirst");
    run(6000);
    EXPECT_EQ(element<XText>("uiTxtRank").text(), "1");
}

TEST_F(StartFlowTest, ANameThatLooksLikeATextKeyIsShownAsItIs) {
    server.answer("servers", Value::array({serverEntry("first", true)}));
    server.answer("scores/list", {{"pos", 1}, {"all", 40}});
    // Texts beginning with "SID_" are normally translated. A player may bear such a name, and it
    // must appear letter by letter on both screens.
    profile.setUserName("SID_OK");
    open<ServerList>();
    EXPECT_TRUE(showsText("SID_OK"));
    tap("uiBtMetaList");
    waitForElement("uiBtDown");
    EXPECT_TRUE(showsText("SID_OK"));
}

TEST_F(StartFlowTest, PlayingNowDropsTheFormerToken) {
    // The token is held in two places, the profile and the ServerManager, and a guest's game must
    // start with neither.
    profile.setSessionToken("former");
    tap("uiBtPlay");
    EXPECT_EQ(profile.token(), "");
    EXPECT_EQ(ServerManager::instance().token(), "");
}

TEST_F(StartFlowTest, ARefusedSocialLoginGoesOnAsAGuest) {
    TinyFB::instance().setToken("social-token");
    server.fail("user/facebook/login", Errors::ENTITY_NOT_FOUND);
    tap("uiBtFacebook");
    waitFor([] { return XScreen::isScreenOpen<NewServer>(); });
    EXPECT_EQ(server.lastParams("user/facebook/login")["token"], "social-token");
}

TEST_F(StartFlowTest, ASocialLoginThatEndsWithoutATokenCanBeTriedAgain) {
    // The second round proves that the button is usable again after a failed attempt. Each round
    // taps twice quickly, yet after one OK no pop-up may be left, and without a token nothing is
    // sent to the server.
    for (int attempt = 0; attempt < 2; ++attempt) {
        doubleTapAt(touchPoint("uiBtFacebook"));
        settle();
        EXPECT_TRUE(showsText(Loca::translate("SID_FACEBOOK_LOGIN_MESSAGE")));
        EXPECT_TRUE(element("uiBtFacebook").enabled());
        tap("uiContainer/uiBtOk");
        settle();
        EXPECT_FALSE(XScreen::isScreenOpen<PopUp>()) << "one of them opens";
    }
    EXPECT_EQ(server.count("user/facebook/login"), 0);
}

TEST_F(StartFlowTest, WithoutANewServerTheListSaysSo) {
    server.answer("servers", Value::array({serverEntry("first", true)}));
    open<NewServer>();
    EXPECT_TRUE(showsText(Loca::translate("SID_NO_NEW_SERVER")));
    EXPECT_EQ(element<XList>("uiList").find("uiClipList")->numChildren(), 1) << "nothing turns any more";
}

TEST_F(StartFlowTest, AnAccountStartsInTheChosenColonyAndLoadsTheGameWithItsNewSession) {
    profile.setSessionToken("account");
    server.answer("user/start/user", {{"user", {{"token", "game"}, {"playerId", 77}}}, {"player", {{"id", 77}}}});
    // Holding the configuration stops the loading at its first request, so the new session can be
    // examined in peace. The two lost answers for the colonies mean that the map has to come by
    // asking again.
    server.hold("config/data");
    server.loseAnswers("location/players", 2);
    open<SelectColony>();
    waitForElement("uiBtColony");
    XDisplayObject* pin = element("uiMap").getChildAt(4);
    const Value colony = pin->data();
    tap(pin);
    tap("uiBtOk");
    waitFor([&] { return server.count("config/data") > 0; }, "the load");
    // The request carries the account's token; the answer brings the game's token and player 77,
    // which then replace it.
    EXPECT_EQ(server.lastParams("user/start/user"),
              (Value{{"locationId", colony}, {"platform", "web"}, {"token", "account"}}));
    EXPECT_EQ(ServerManager::instance().token(), "game");
    EXPECT_EQ(profile.id(), 77);
}

TEST_F(StartFlowTest, AnInvitationPreselectsItsColonyAndARefusedStartCanBeRepeated) {
    // The colony comes as the text "30" and must reach the server as the number 30.
    Globals::instance().setValue("colony", "30");
    // The first start gets no answer and the second is refused. After each pop-up the screen must
    // be usable again and keep its colony.
    server.loseAnswers("user/start/anon");
    open<SelectColony>();
    tap("uiBtOk");
    waitFor([] { return showsText(Loca::translate("SID_ERROR_SERVICE_NOT_FOUND")); });
    tap("uiBtOk"); // the pop-up's
    settle();
    run(500);

    server.clearHistory();
    server.fail("user/start/anon", Errors::LOCATION_INACTIVE);
    tap("uiBtOk");
    settle();
    // The whole request is compared: fields about the player's origin that are not known are sent
    // as null, and refId as 0.
    EXPECT_EQ(server.lastParams("user/start/anon"), (Value{{"locationId", 30},
                                                           {"platform", "web"},
                                                           {"referrer", nullptr},
                                                           {"partnerId", nullptr},
                                                           {"affiliateId", nullptr},
                                                           {"transactionId", nullptr},
                                                           {"refId", 0}}));
    tap("uiBtOk"); // the pop-up's
    settle();
    run(500);

    XDisplayObject* pin = element("uiMap").getChildAt(4);
    tap(pin);
    // The chosen pin is drawn at twice its size, and its data is the colony that the request
    // names.
    EXPECT_EQ(pin->scale(), 2);
    server.hold("user/start/anon");
    tap("uiBtOk");
    EXPECT_FALSE(element("uiBtOk").enabled());
    tap("uiBtOk");
    EXPECT_EQ(server.lastParams("user/start/anon")["locationId"], pin->data());
    // Counted since the history was cleared: the refused start and the held one. The tap on the
    // disabled button adds none.
    EXPECT_EQ(server.count("user/start/anon"), 2);
}

} // namespace

} // namespace quellan::test
