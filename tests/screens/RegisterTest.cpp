/*
 * Sends the registration form through a scripted server that refuses, delays or loses answers, and
 * checks that the player ends up either fully registered or exactly the guest from before. The
 * fixture records the guest's identity before the form opens, and submit() fills in and sends the
 * form. The requests follow one another as a chain from user/check over user/create to
 * user/register, so a test can stop it at a chosen step. Registering keeps the player's id, while
 * name and password become those of the form.
 */
#include <gtest/gtest.h>

#include <string_view>
#include <tuple>

#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "harness/Printers.h"
#include "harness/app/Game.h"
#include "screens/Root.h"
#include "screens/user/Register.h"
#include "screens/user/Registration.h"
#include "system/locale/Loca.h"
#include "system/network/ServerManager.h"
#include "system/social/TinyFB.h"

namespace quellan::test {

namespace {

class RegisterTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        TutorialManager::instance().setTutorialCount(Tutorial::REGISTER, 1); // no reward dialog
        // Recorded before the form exists, so it is the state that every failed or cancelled
        // attempt must restore.
        guest = identity();
        Root::addScreen(make<Register>());
        waitForElement("uiBtColorPicker");
    }

    // Gathers tokens, ids, names, password and registration state into one value, so one
    // comparison finds any part left behind. Tests read index 0 as the token and index 2 as the
    // player id, so the order must stay.
    static Value identity() {
        const ProfileManager& profile = ProfileManager::instance();
        return Value::array({profile.token(), ServerManager::instance().token(), profile.id(), profile.accountId(),
                             profile.userName(), profile.loginUserName(), profile.password(), profile.registered()});
    }

    // The defaults pass the form's own checks, so a test overrides only the entry it wants
    // refused. The password is fixed, and another test expects exactly this text in the profile.
    void submit(std::string_view name = "Augusta", std::string_view email = "augusta@example.org") {
        type("uiInputUserName", name);
        type("uiInputEmail", email);
        type("uiInputPassword", "engine1843");
        tap("uiBtRegisterAvatar");
        settle();
    }

    Value guest;
};

TEST_F(RegisterTest, RefusesBadEntriesAndKeepsTheGuestThroughEveryFailure) {
    // One name has 2 characters and the other 17, so both ends of the allowed length are covered.
    // Their address is acceptable, which leaves the name as the only reason. The third case has a
    // good name but an address without a domain ending.
    for (const auto& [name, email, message] :
         {std::tuple{"Al", "al@example.org", "SID_REGISTER_INVALID_NAME_MESSAGE"},
          {"Seventeen letters", "al@example.org", "SID_REGISTER_INVALID_NAME_MESSAGE"},
          {"Augusta", "al@example", "SID_REGISTER_EMAIL_NAME_MESSAGE"}}) {
        submit(name, email);
        EXPECT_TRUE(showsText(Loca::translate(message))) << name;
        tap("uiBtOk");
        settle();
    }
    // None of these entries may reach the server; the form refuses them itself.
    EXPECT_EQ(server.count("user/check"), 0);

    server.addPlayer("Adele");
    submit("Adele");
    EXPECT_TRUE(showsText(Loca::translate("SID_ERROR_USER_ALREADY_EXISTS")));
    EXPECT_EQ(server.count("user/create"), 0);

    // Also after a lost answer, a refused check is no registration, and the form can be sent again.
    server.loseAnswers("user/check");
    server.fail("user/check", Errors::USER_ALREADY_EXISTS);
    submit("Adele");
    EXPECT_FALSE(Registration::running());
    server.forget("user/check");

    // Here the chain gets past the name check and fails only at its last step, when more has to be
    // put back.
    server.fail("user/register", Errors::NOT_ALLOWED);
    submit();
    waitFor([] { return showsText(Loca::translate("SID_ERROR_NOT_ALLOWED")); });
    EXPECT_EQ(identity(), guest);
}

TEST_F(RegisterTest, RunsOneChainAndClosingItPutsTheGuestBackWhateverArrivesLater) {
    // Stops the chain at its last request, so the form can be examined and closed in the middle of
    // it.
    server.hold("user/register");
    submit();
    waitFor([&] { return server.count("user/register") == 1; });
    EXPECT_FALSE(element("uiBtRegisterAvatar").enabled());
    tap("uiBtRegisterAvatar");
    EXPECT_EQ(server.count("user/check"), 1);
    // During the chain the profile already differs from the guest, which is why closing has to
    // restore it.
    EXPECT_NE(identity(), guest);

    XScreen::openScreen<Register>()->close();
    // Checked without waiting: the guest must be back as soon as close() returns.
    EXPECT_EQ(identity(), guest);
    server.release("user/register");
    // Gives the released answer time to arrive and a retry time to be sent. Neither may happen to
    // the restored guest.
    run(2000);
    EXPECT_EQ(identity(), guest);
    EXPECT_EQ(server.count("user/register"), 1);
    EXPECT_FALSE(Registration::running());
}

TEST_F(RegisterTest, TheRewardComesOnlyOnceThePlayerIsRegistered) {
    const auto rewarded = [&] { return server.count("player/tutorial/mark") > 0; };
    // Undoes the count from SetUp, so the reward is still to be had.
    TutorialManager::instance().setTutorialCount(Tutorial::REGISTER, 0);
    server.clearHistory();
    server.fail("user/register", Errors::NOT_ALLOWED);
    submit();
    // That something does not happen can only be checked over a span of time.
    run(2000);
    ASSERT_FALSE(rewarded());

    server.forget("user/register");
    // Slow answers stretch the gaps between the steps, so a reward given before the chain has
    // ended would be caught by the check of running() below.
    server.setLatency(1000);
    submit();
    waitFor(rewarded, "the reward");
    EXPECT_EQ(server.lastParams("player/tutorial/mark")["tutorial"], Value(Tutorial::REGISTER));
    EXPECT_TRUE(ProfileManager::instance().registered());
    EXPECT_FALSE(Registration::running()) << "closing the reward's dialog would cut the chain short";
    EXPECT_EQ(server.count("player/avatar"), 1);
}

TEST_F(RegisterTest, GoesOnWhenTheAnswerToTheRegistrationIsLost) {
    server.loseAnswers("user/register");
    submit();
    waitFor([] { return !XScreen::isScreenOpen<Register>(); });
    EXPECT_TRUE(ProfileManager::instance().registered());
    // The id is still the guest's, so the account was linked to the existing player instead of
    // replacing it.
    EXPECT_EQ(ProfileManager::instance().id(), guest[2].toInt());
    EXPECT_EQ(ProfileManager::instance().userName(), "Augusta");
    EXPECT_EQ(ProfileManager::instance().password(), "engine1843");
}

TEST_F(RegisterTest, ASecondTryGoesOnWithTheAccountThatAnOutageHasLeft) {
    // With two answers lost the chain gives up and the guest returns, although the account has
    // been created.
    server.loseAnswers("user/register", 2);
    submit();
    waitFor([&] { return !Registration::running(); });
    EXPECT_EQ(identity(), guest);
    XScreen::openScreen<Register>()->close();
    settle();

    // The first round closes the form while the token check is held, the second lets it run to its
    // end. Only the second may leave the player registered, and both have to go through the
    // account that already exists.
    for (const bool closes : {true, false}) {
        Root::addScreen(make<Register>());
        waitForElement("uiBtColorPicker");
        server.hold("user/verify/token");
        submit();
        waitFor([&] { return server.count("user/verify/token") > 0; });
        EXPECT_EQ(identity(), guest) << "the game goes on as the guest's";
        if (closes) {
            XScreen::openScreen<Register>()->close();
        }
        server.release("user/verify/token");
        waitFor([] { return !XScreen::isScreenOpen<Register>(); });
    }
    EXPECT_TRUE(ProfileManager::instance().registered());
    EXPECT_EQ(ProfileManager::instance().id(), guest[2].toInt());
    EXPECT_EQ(ProfileManager::instance().userName(), "Augusta");
    // Counted over all the attempts: later ones must take up the first account and not create
    // another.
    EXPECT_EQ(server.count("user/create"), 1);
}

TEST_F(RegisterTest, ASecondTryIsRefusedWhenAnotherPlayerHasTakenTheNameMeanwhile) {
    // No request gets through, so the game is not linked to an account when the other player takes
    // the name.
    server.makeUnreachable("user/register");
    submit();
    waitFor([&] { return !Registration::running(); });
    server.forget("user/register");
    server.addPlayer("Augusta");
    submit();
    waitFor([&] { return !Registration::running(); });
    EXPECT_TRUE(showsText(Loca::translate("SID_ERROR_USER_ALREADY_EXISTS")));
    EXPECT_EQ(identity(), guest);
    // Both requests belong to the first attempt. The second must be refused before it sends any.
    EXPECT_EQ(server.count("user/register"), 2) << "the game is linked to no account";
}

TEST_F(RegisterTest, RegistersThroughTheSocialNetwork) {
    // Set before the tap, so the form's button can go straight on with this token.
    TinyFB::instance().setToken("social-token");
    tap("uiBtFb");
    waitFor([] { return !XScreen::isScreenOpen<Register>(); });
    EXPECT_TRUE(ProfileManager::instance().registered());
    EXPECT_EQ(ProfileManager::instance().id(), guest[2].toInt());
}

TEST_F(RegisterTest, RetriesTheLinkUntilItHolds) {
    server.hold("user/register");
    submit();
    waitFor([&] { return server.count("user/register") == 1; });
    server.release("user/register");
    waitFor([&] { return server.count("user/register") == 2; });
    server.fail("user/register", Errors::NOT_ALLOWED);
    // Counts are totals: after the second request two more must follow, although each one is
    // refused.
    waitFor([&] { return server.count("user/register") == 4; });
    // Retries must go on naming the guest by the token from before the chain, as that is the game
    // to be linked.
    EXPECT_EQ(server.lastParams("user/register")["currentToken"], guest[0]);

    server.forget("user/register");
    waitFor([] { return !XScreen::isScreenOpen<Register>(); });
    EXPECT_TRUE(ProfileManager::instance().registered());
    EXPECT_EQ(ProfileManager::instance().id(), guest[2].toInt());
}

} // namespace

} // namespace quellan::test
