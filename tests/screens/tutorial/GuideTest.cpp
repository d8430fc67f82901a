/*
 * Plays the tutorials as a player would, from the welcome slideshow to single lessons, and checks
 * when they point, wait, start over, end and count as solved. The usual path is to skip the
 * welcome, start a lesson from its hint, let game time pass and tap whatever the marker points at.
 * Hints, lessons and profile are shared through singletons, and the harness's server sets the
 * scene by holding, refusing or directly taking calls. Time has to run between a tap and the next
 * look at the marker, because the tutorial finds its next target by itself. The last two tests
 * open the tutorial's screens one by one for their pictures and their layout.
 */
#include <fmt/core.h>
#include <gtest/gtest.h>

#include <functional>
#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

#include "GuidedGame.h"
#include "harness/LayoutCheck.h"
#include "harness/app/Gallery.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/info/Welcome.h"
#include "screens/mtx/LostAndFound.h"
#include "screens/tutorial/BaseTutorial.h"
#include "screens/tutorial/TED.h"
#include "screens/tutorial/TutorialFinished.h"
#include "screens/tutorial/TutorialMarker.h"
#include "screens/tutorial/TutorialScreen.h"
#include "screens/tutorial/TutorialWelcomeScreen.h"
#include "system/UI/XList.h"
#include "system/locale/Loca.h"

namespace quellan::test {
namespace {

using enum Tutorial;

// The game is a base of the fixture, and GoogleTest makes a new fixture for each test, so no test
// inherits the progress of another. A test that needs other start parameters makes its own
// GuidedGame instead.
struct Guide : testing::Test, GuidedGame {
    TutorialManager& manager() { return TutorialManager::instance(); }

    /// Once the tutorial has had time to find its way; null without a marker to be seen.
    XDisplayObject* marked() {
        // Asking lets the game run on for 2.5 seconds. Two calls in a row may therefore answer
        // differently, and whatever is timed has to allow for it.
        run(2500);
        const TutorialMarker* marker = XScreen::openScreen<TutorialMarker>();
        return marker && marker->visible() ? marker->tutorialTarget() : nullptr;
    }
    // An empty name means that no marker is to be seen, which lets a test expect "nothing is
    // marked" in the same way as a target.
    std::string markedName() {
        const XDisplayObject* target = marked();
        return target ? target->name() : "";
    }
};

TEST_F(Guide, ANewPlayerIsLedFromTheSlideshowToTheFirstHint) {
    playToMap();
    waitForElement("uiWelcomeContent");
    EXPECT_FALSE(TED::instance().visible());
    for (int page = 1; page <= TutorialWelcomeScreen::LAST_STEP; ++page) {
        // The zero is part of the key, so page 3 reads SID_TUT_WELCOME_STEP03. This holds for
        // pages of one digit.
        EXPECT_EQ(text("uiTxtTutorial"), Loca::translate(fmt::format("SID_TUT_WELCOME_STEP0{}", page)));
        tap("uiBtFinish");
        // The frames right after the tap are looked at one by one, before anything has settled,
        // because a page that is still loading would show only there. No content at all is
        // accepted, as the slideshow goes away after its last page.
        for (int i = 0; i < 5; ++i) {
            XDisplayObject* pages = shown("uiWelcomeContent");
            EXPECT_TRUE(!pages || pages->loadAhead()) << "a page without its pictures";
            frame();
        }
        settle();
    }
    waitForElement("uiTxtTutorialFinished");
    EXPECT_EQ(manager().getTutorialCount(WELCOME), 1);
    EXPECT_EQ(text("uiTxtReward"), "5 Tritium");
    tap("uiBtFinish");

    waitForElement("uiBtHowTo");
    EXPECT_EQ(text("uiTxtTitle"), "A transporter is idle");
    EXPECT_EQ(text("uiTxtReward"), "~2,000 Credits");
    EXPECT_FALSE(TED::instance().visible());
    tap("uiBtClose");

    // The dialog opens by itself only once; the alert comes later.
    run(5000);
    EXPECT_FALSE(shown("uiBtHowTo") || shown("uiAlertRing"));
    // This makes 18 seconds since the dialog was closed: after 5 there is no alert yet, now there
    // is one.
    run(13'000);
    EXPECT_TRUE(shown("uiAlertRing"));
    savePng("guide");
    tap("uiBtTedBubble");
    tap(waitForElement("uiBtHowTo"));
    EXPECT_EQ(manager().currentId(), MINI_SCHEDULE);
}

TEST_F(Guide, ClosingTheSlideshowOrTheMarkerEndsTheTutorialUnsolved) {
    skipWelcome();
    EXPECT_EQ(manager().current(), nullptr);
    // Ending and solving are two things: the tutorial is no longer current, but its count stays at
    // 0.
    EXPECT_EQ(manager().getTutorialCount(WELCOME), 0);

    BaseTutorial::startFor(hint(RANKING));
    waitForElement("uiImgMarkerBox");
    // The button is pressed and released by hand, since a tap would leave no time in between for
    // the tutorial to look at its marker.
    moveTo(touchPoint("uiImgMarkerBox/uiBtClose"));
    press();
    run(500); // The tutorial checks its marker several times during a slow press.
    release();
    EXPECT_EQ(manager().current(), nullptr);
    EXPECT_FALSE(XScreen::isScreenOpen<TutorialMarker>());
    // The guide is back once no tutorial is running.
    EXPECT_TRUE(TED::instance().visible());
}

TEST_F(Guide, TheMarkerGoesWithItsTargetAndComesBack) {
    skipWelcome();
    BaseTutorial::startFor(hint(FREE_LOTTERY));
    const Ref<LostAndFound> lottery = Root::addScreen(make<LostAndFound>());
    run(1000);
    // The weak reference lets the test see the marker's end without keeping it alive.
    const Weak<TutorialMarker> marker = XScreen::openScreen<TutorialMarker>();
    ASSERT_EQ(marker->tutorialTarget()->name(), "uiBtBuyLostContainer");

    // The question lies over the target without removing it, so the marker must hide and return
    // once the question is gone.
    const Ref<XScreen> question = Root::addScreen(PopUp::createOkPopUp("SID_SELL", "SID_SELL", {}));
    settle();
    EXPECT_FALSE(marker->visible()) << "a tap would reach the question";
    question->dispose();
    frames(2);
    EXPECT_TRUE(marker->visible());

    // Taken off the stage, the target still exists and the marker only hides. Once the target is
    // disposed of, the next update ends the marker as well.
    lottery->removeFromParent();
    marker->update();
    EXPECT_FALSE(marker->visible());
    lottery->dispose();
    marker->update();
    EXPECT_FALSE(marker);
    run(1000);
    // The tutorial goes on without its old marker: a new one points at the button that opens the
    // lost screen again.
    EXPECT_EQ(XScreen::openScreen<TutorialMarker>()->tutorialTarget()->name(), "uiBtLostAndFound");
}

TEST_F(Guide, ATutorialWhoseScreenIsClosedStartsOver) {
    skipWelcome();
    BaseTutorial::startFor(hint(RANKING));
    tap(marked());
    ASSERT_EQ(markedName(), "uiBtGuildRankingTab");
    // Closing the screen takes away the step's target, so the lesson has to go back to the button
    // that leads there.
    VeskScreen::closeScreens();
    EXPECT_EQ(markedName(), "uiBtPlayerRanking");

    BaseTutorial::startFor(hint(USE_MAP));
    tap(marked());
    ASSERT_EQ(markedName(), "uiBtColony");
    tap("uiBtMap");
    EXPECT_EQ(markedName(), "uiBtMap");

    BaseTutorial::startFor(hint(REGISTER));
    tap(marked());
    // The time is far longer than the marker needs to appear, so an empty name here means that it
    // stays away, not that it is late.
    run(10'000);
    ASSERT_EQ(markedName(), "") << "the form is filled in undisturbed";
    VeskScreen::closeScreens();
    EXPECT_EQ(markedName(), "uiBtAvatar");
}

TEST_F(Guide, ATutorialWithNothingToPointAtWaitsForAnswersAndThenEnds) {
    skipWelcome();
    // A lesson whose only step names an element that no screen has. It borrows the ID of INVEST,
    // so that the manager can be asked for it and for its count.
    struct Pointless : BaseTutorial {
        Pointless() : BaseTutorial(INVEST) {}
        void setUp() override { addStep(1, "uiBtNowhere"); }
    };
    // The hold comes before the request, so that one answer is outstanding when the lesson starts.
    // As long as it is, the missing target may still turn up and the lesson waits; only after the
    // release does it give up, unsolved.
    server.hold("player");
    ProfileManager::instance().updateData();
    manager().startTutorial(make<Pointless>());
    run(6000);
    EXPECT_EQ(manager().currentId(), INVEST);
    server.release("player");
    run(6000);
    EXPECT_EQ(manager().current(), nullptr);
    EXPECT_EQ(manager().getTutorialCount(INVEST), 0);
}

TEST_F(Guide, NoTakenSiteIsCalledFreeWhileTheHabitatLoads) {
    skipWelcome();
    setMoney(50'000);
    // The refinery is created directly on the server, so the site is taken without the player
    // having gone through the screens.
    server.callAs(server.playerId(), "building/create", {{"buildingType", BuildingType::REFINERY}, {"hotspot", 8}});
    skipAnHour();
    BaseTutorial::startFor(hint(BUILD_YARD));
    // The list of buildings is held back before the habitat opens. The marker must not act on a
    // habitat that looks empty only because its buildings have not arrived.
    server.hold("building/player");
    tap(marked());
    EXPECT_NE(markedName(), "uiBtInfo");
}

TEST_F(Guide, ALessonOnCollectingEndsOnceTheBankIsFull) {
    skipWelcome();
    // An hour of production has to pass first, or there would be nothing to collect and no button
    // to point at.
    skipAnHour();
    BaseTutorial::startFor(hint(COLLECT_PRODUCTION));
    tap(marked());
    ASSERT_EQ(markedName(), "uiBtCollect");
    // The money fills the bank in the middle of the lesson. The marker goes first, and the lesson
    // itself ends a little later.
    setMoney(1e6);
    EXPECT_EQ(markedName(), "") << "the server would refuse";
    run(5000);
    EXPECT_EQ(manager().current(), nullptr);
}

TEST_F(Guide, AHintPromisesWhatItsLessonPays) {
    skipWelcome();
    // The reward depends on how often the quick send was solved before: the first time pays, the
    // second does not, the third does again. The hint must show a reward in just those cases.
    for (const auto& [quickSends, pays] : {std::pair{0, true}, {1, false}, {2, true}}) {
        setSolved(MINI_SCHEDULE, quickSends);
        Root::addScreen(make<TutorialScreen>(hint(TRANSPORTER_WIDTHOUT_SHEDULE)));
        waitForElement("uiBtHowTo");
        EXPECT_EQ(shown("uiReward") != nullptr, pays) << "after " << quickSends << " quick sends";
    }
}

TEST_F(Guide, ARefusedQuickSendEarnsNoPraise) {
    skipWelcome();
    server.fail("route/send", Errors::NOT_ENOUGH_RESOURCES);
    BaseTutorial::startFor(hint(TRANSPORTER_WIDTHOUT_SHEDULE));
    for (int move = 0; move < 4; ++move) {
        tap(marked());
    }
    run(1000);
    // Four taps lead to one request: after the refusal the lesson neither sends again nor counts
    // as solved.
    EXPECT_EQ(server.count("route/send"), 1);
    EXPECT_EQ(manager().getTutorialCount(MINI_SCHEDULE), 0);
    EXPECT_FALSE(shown("uiMiniTutMarkerA"));
}

TEST_F(Guide, AnUnknownTutorialAndAMissingRewardAreSkipped) {
    skipWelcome();
    // The expectation has to exist before the data is applied, because the warning is given during
    // that call.
    const ExpectWarning warning("Unknown tutorial 99");
    // The unknown entry stands first on purpose: the one after it must still be applied. Number 28
    // is RANKING, whose count becomes 3.
    manager().applyData(Value::array({{{"tutorial", 99}, {"count", 1}}, {{"tutorial", 28}, {"count", 3}}}));
    EXPECT_EQ(manager().getTutorialCount(Tutorial{99}), 0);
    EXPECT_EQ(manager().getTutorialCount(RANKING), 3);

    manager().solve(STARTER_PACKAGE);
    waitForElement("uiTxtTutorialFinished");
    // This tutorial has no reward to show, and the screen still opens, without the reward's
    // element.
    EXPECT_FALSE(shown("uiReward"));
}

TEST_F(Guide, ATutorialWithoutStepsEndsAtOnce) {
    skipWelcome();
    // Without a transporter the lesson has no steps to add, and it must end within a few frames
    // instead of waiting for a target.
    firstTransporter().dispose();
    BaseTutorial::startFor(hint(DELIVERY_CHAIN));
    frames(10);
    EXPECT_EQ(manager().current(), nullptr);
}

TEST_F(Guide, AfterTheQuickSendAMarkerRidesAlongToTheFirstDelivery) {
    skipWelcome();
    BaseTutorial::startFor(hint(TRANSPORTER_WIDTHOUT_SHEDULE));
    for (int move = 0; move < 4; ++move) {
        run(2000);
        tap(XScreen::openScreen<TutorialMarker>()->tutorialTarget());
    }
    tap(waitForElement("uiBtFinish"));
    // The marker has to be held weakly: the loop below ends when it is gone, and a strong
    // reference would keep it.
    const Weak<XDisplayObject> marker = &element<XDisplayObject>(waitForElement("uiMiniTutMarkerA"));
    savePng("tutorial-ride");
    const double money = ProfileManager::instance().money();
    // At most 1800 frames of 100 milliseconds, three minutes of game time. The check after the
    // loop tells the marker's end from time running out.
    for (int tenth = 0; tenth < 1800 && marker; ++tenth) {
        frame(100);
    }
    EXPECT_FALSE(marker);
    // The delivery is paid on the server, so the profile has to be fetched again before the money
    // is compared.
    refresh();
    EXPECT_GT(ProfileManager::instance().money(), money);
}

TEST(GuideInASocialPage, LeadsToRegisteringThere) {
    // The parameter is there from the start of the game and decides between the two hints: with it
    // REGISTER does not hold and REGISTER_FB does.
    GuidedGame game({.parameters = {{"canvas", "true"}}});
    game.skipWelcome();
    EXPECT_FALSE(game.hint(REGISTER).check());
    ASSERT_TRUE(game.hint(REGISTER_FB).check());
    BaseTutorial::startFor(game.hint(REGISTER_FB));
    game.run(1000);
    game.tap(XScreen::openScreen<TutorialMarker>()->tutorialTarget());
    game.run(1000);
    EXPECT_EQ(XScreen::openScreen<TutorialMarker>()->tutorialTarget()->name(), "uiBtFb");
}

TEST_F(Guide, HintsFollowThePlayersGame) {
    // One step of the story: a change to the game and the hints that must hold or not hold after
    // it. A hint in neither list is not checked at that step.
    struct Turn {
        std::string what;
        std::function<void()> happen;
        std::vector<Tutorial> holding;
        std::vector<Tutorial> notHolding;
    };
    const auto solve = [](std::initializer_list<Tutorial> ids) {
        for (const Tutorial id : ids) {
            setSolved(id);
        }
    };
    const auto points = [this](double amount) { setResource(PlayerResourceType::POINTS, amount); };
    // The turns share one game and build on each other: collecting, for instance, needs the hour
    // that has passed and then the room made in the bank. Moving or removing a turn changes the
    // ground for all that follow.
    const std::vector<Turn> story{
        {"a new guest",
         [] {},
         {WELCOME, COLONY_TICK_INFO, SETTLER_ACCOUNT_WARNING, TRANSPORTER_WIDTHOUT_SHEDULE, UPGRADE_HANGAR,
          UPGRADE_COM_CENTER, UPGRADE_BANK, UNUSED_TRANSPORTER_ITEM, CHANGE_PRODUCTION_INTERVALL, USE_MAP, RANKING,
          BUILD_YARD, BUILD_REFINERY, REGISTER, DELIVERY_CHAIN, FREE_SETTLER_ACCOUNT, CLICK_HELP_FOR_HELP,
          CONNECT_RANDOM_LOCATION, BUILD_SOMETHING},
         {FREE_TRANSPORTER_SLOT, BAD_CONDITION, BUY_PLUGIN, INVEST, EXCEED_MONEY_LIMIT, REGISTER_FB,
          LOW_TRANSPORTER_LOAD, SAVE_MONEY_FOR_TRANSPORTER, SAVE_MONEY_FOR_HANGAR, BUILDING_READY_IN,
          COLLECT_PRODUCTION}},
        {"no money",
         [&] { setMoney(0); },
         {SAVE_MONEY_FOR_TRANSPORTER, SAVE_MONEY_FOR_HANGAR},
         {UPGRADE_HANGAR, UPGRADE_COM_CENTER, UPGRADE_BANK, BUY_PLUGIN, BUILD_YARD, BUILD_REFINERY, DELIVERY_CHAIN}},
        {"too much money", [&] { setMoney(1e6); }, {EXCEED_MONEY_LIMIT, DELIVERY_CHAIN}, {}},
        {"a construction",
         [&] { upgrade(BuildingType::STORAGE); },
         {BUILDING_READY_IN, FREE_TRANSPORTER_SLOT},
         {BUILD_SOMETHING, BUILD_YARD, UPGRADE_BANK}},
        {"an hour later", [&] { skipAnHour(); }, {UPGRADE_HANGAR}, {BUILDING_READY_IN, COLLECT_PRODUCTION}},
        {"room in the bank", [&] { setMoney(20'000); }, {COLLECT_PRODUCTION}, {EXCEED_MONEY_LIMIT}},
        {"a route",
         [&] {
             sellFoodLicences();
             sendFirstTransporter();
         },
         {LOW_TRANSPORTER_LOAD},
         {TRANSPORTER_WIDTHOUT_SHEDULE, INVEST}},
        {"a long wait", [&] { crowdTheFactory(); }, {INVEST}, {}},
        {"wear", [&] { wearOutFirstTransporter(); }, {BAD_CONDITION}, {}},
        {"no plugin", [&] { dropPlugin(); }, {BUY_PLUGIN}, {UNUSED_TRANSPORTER_ITEM}},
        {"research points", [&] { setResource(PlayerResourceType::RESEARCH, 10); }, {AVAILABLE_RESEARCH_POINTS}, {}},
        {"none", [&] { setResource(PlayerResourceType::RESEARCH, 0); }, {}, {AVAILABLE_RESEARCH_POINTS}},
        {"a ticket", [&] { setResource(PlayerResourceType::LOTTERY_TICKETS, 1); }, {FREE_LOTTERY}, {}},
        {"no ticket", [&] { setResource(PlayerResourceType::LOTTERY_TICKETS, 0); }, {}, {FREE_LOTTERY}},
        {"1,500 points", [&] { points(1500); }, {STARTER_PACKAGE}, {WELCOME}},
        {"the package seen once", [&] { solve({STARTER_PACKAGE}); }, {}, {STARTER_PACKAGE}},
        {"its second call",
         [&] {
             points(1300);
             solve({STARTER_PACKAGE});
         },
         {STARTER_PACKAGE},
         {}},
        {"a plus account",
         [&] {
             // The server knows of the plus account first; the hints see it only after the
             // refresh.
             server.givePlus();
             refresh();
         },
         {},
         {SETTLER_ACCOUNT_WARNING, FREE_SETTLER_ACCOUNT}},
        {"lessons learnt",
         [&] {
             solve({CHANGE_PRODUCTION_INTERVALL, USE_MAP, RANKING, DELIVERY_CHAIN, CLICK_HELP_FOR_HELP,
                    CONNECT_LOCATION, INVEST, UPGRADE_BANK});
         },
         {},
         {CHANGE_PRODUCTION_INTERVALL, USE_MAP, RANKING, DELIVERY_CHAIN, CLICK_HELP_FOR_HELP, CONNECT_RANDOM_LOCATION,
          INVEST, UPGRADE_BANK}},
    };
    // The welcome is skipped, not solved, which is why WELCOME still holds for the new guest. The
    // story's functions have not run yet; each runs in its turn below.
    skipWelcome();
    for (const Turn& turn : story) {
        turn.happen();
        for (const Tutorial id : turn.holding) {
            EXPECT_TRUE(hint(id).check()) << turn.what << ": " << enumName(id);
        }
        for (const Tutorial id : turn.notHolding) {
            EXPECT_FALSE(hint(id).check()) << turn.what << ": " << enumName(id);
        }
    }
}

TEST_F(Guide, TheWelcomeScreenKeepsItsNotesCurrent) {
    skipWelcome();
    wearOutFirstTransporter();
    upgrade(BuildingType::BANK);
    tap("uiBtWelcome");
    // A reference to the list on the open screen. The checks below read this same list, so they
    // show that it follows the game without being reopened. It must not be used after the tap that
    // closes the screen.
    const auto& notes = element<XList>(waitForElement("uiListNotes"));
    EXPECT_FALSE(TED::instance().visible());
    EXPECT_FALSE(notes.getContainer(&hint(RANKING)));
    EXPECT_TRUE(notes.getContainer(&hint(BAD_CONDITION)) && notes.getContainer(&hint(BUILDING_READY_IN)));
    EXPECT_EQ(text("uiTxtAvgCondition"), Loca::percentage(30, 2));

    tap("uiBtRepairAll");
    // The repair takes away the note on the condition, the hour that on the construction.
    skipAnHour();
    EXPECT_FALSE(notes.getContainer(&hint(BAD_CONDITION)) || notes.getContainer(&hint(BUILDING_READY_IN)));
    EXPECT_EQ(text("uiTxtRepairCosts"), Loca::currency(0));

    tap(notes.getContainer(&hint(COLLECT_PRODUCTION))->find("uiBtInfo"));
    waitForElement("uiBtOpenMap");
    EXPECT_FALSE(XScreen::isScreenOpen<Welcome>());
    EXPECT_TRUE(TED::instance().tedEnabled());
}

TEST_P(Gallery, Tutorials) {
    show("welcome", [] { return make<Welcome>(); });
    show("hint", [] { return make<TutorialScreen>(GuidedGame::hint(BAD_CONDITION)); });
    show("tutorial-finished",
         [] { return make<TutorialFinished>(MINI_SCHEDULE, true, TutorialScreen::openReward(MINI_SCHEDULE)); });
    // One slideshow is kept for all pages: each is inspected before the tap that turns to the
    // next, and the last tap ends it.
    const Ref<XScreen> slideshow = Root::addScreen(make<TutorialWelcomeScreen>());
    for (int page = 1; page <= TutorialWelcomeScreen::LAST_STEP; ++page) {
        inspect(fmt::format("slideshow{}", page), slideshow);
        tap("uiBtFinish");
    }
    settle();
}

TEST_P(Gallery, EveryTutorialTextFits) {
    // Each screen is disposed of before the next one is added, so none is measured with another
    // still open. The empty list makes a failure print its problems.
    const auto expectFit = [&](const Ref<XScreen>& screen) {
        Root::addScreen(screen);
        settle();
        EXPECT_EQ(layoutProblems(*screen), std::vector<std::string>{});
        screen->dispose();
    };
    for (BaseHint* hint : HintList::instance().list()) {
        // Hints of the lowest kind are left out, both their dialog and the screen for the finished
        // tutorial.
        if (hint->type() != BaseHint::HINT_LOW) {
            expectFit(make<TutorialScreen>(*hint));
            const Tutorial id = hint->id() == EXCEED_MONEY_LIMIT ? CONNECT_LOCATION : hint->id();
            expectFit(make<TutorialFinished>(id, false, TutorialScreen::openReward(id)));
        }
    }
}

} // namespace
} // namespace quellan::test
