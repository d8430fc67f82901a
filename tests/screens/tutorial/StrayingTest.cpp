// A player who does not do as the guide says.

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "GuidedGame.h"
#include "game/schedule/ScheduleManager.h"
#include "game/world/entities/Colony.h"
#include "harness/LayoutCheck.h"
#include "screens/CloseableScreens.h"
#include "screens/Help.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/mtx/LostAndFound.h"
#include "screens/transporter/route/MiniSchedule.h"
#include "screens/tutorial/TutorialFinished.h"
#include "screens/tutorial/TutorialMarker.h"
#include "screens/tutorial/TutorialScreen.h"
#include "system/locale/Loca.h"

namespace quellan::test {
namespace {

using enum Tutorial;

// Leaves the welcome slideshow and the lessons as a new guest finds them. Tests that want them out
// of the way use StrayingPlayer.
struct StrayingNewcomer : testing::Test, GuidedGame {
    static TutorialManager& manager() { return TutorialManager::instance(); }

    /// As the guide's dialog does it.
    void showMeHow(Tutorial id) {
        // Does not ask the hint's check(), so a lesson can be started even when the guide would
        // not suggest it.
        Root::addScreen(make<TutorialScreen>(hint(id)));
        tap(waitForElement("uiBtHowTo"));
        run(2500);
    }
    /// Null without a marker to be seen.
    static XDisplayObject* marked() {
        const TutorialMarker* marker = XScreen::openScreen<TutorialMarker>();
        return marker && marker->visible() ? marker->tutorialTarget() : nullptr;
    }
    static std::string markedName() { return marked() ? marked()->name() : ""; }
    void followMarker() {
        tapAt(drawnBox(element("uiTutRing1")).centre());
        run(2500);
    }
    void dragMap(double distance) {
        // Four equal drags around y = 650: a distance of 600 goes from 950 up to 350 each time. A
        // negative distance swaps the ends, so dragMap(-600) takes back dragMap(600).
        for (int i = 0; i < 4; ++i) {
            dragBetween({700, 650 + distance / 2}, {700, 650 - distance / 2});
            run(500);
        }
    }
    void lookElsewhere() {
        dragMap(600);
        run(5000);
    }
    void tapIfFree(const char* path) {
        // Does nothing when the button is not shown or the marker keeps taps from it, as a real
        // finger would get nowhere either.
        if (XDisplayObject* button = shown(path); button && TutorialMarker::takesTaps(*button)) {
            tap(button);
        }
    }
    /// Does what is asked, closes what is in the way, or turns to the guide.
    void goOn() {
        // One action per call, and the order matters: questions and dialogs come before the
        // marker, and screens are closed only when nothing is marked, since the marker may point
        // into one of them. The guide's button is the last resort.
        if (PopUp* question = XScreen::openScreen<PopUp>()) {
            tap(question->find("uiBtOk"));
        } else if (shown("uiBtFinish")) {
            tap("uiBtFinish");
        } else if (shown("uiBtHowTo")) {
            tap("uiBtHowTo");
        } else if (marked()) {
            followMarker();
        } else if (!CloseableScreens::instance().oldestFirst.empty()) {
            VeskScreen::closeScreens();
        } else {
            tapIfFree("uiBtTutorialGuy");
        }
        run(2500);
    }
    static bool pointsAtHome() {
        const Location* home = Location::find(ProfileManager::instance().homeColonyId());
        // Compares the objects and not their names, because the marker at a factory also points to
        // a button called uiBtSelect.
        return marked() && home->miniInfo() && marked() == home->miniInfo()->findVisible("uiBtSelect");
    }
    /// The texts of the congratulations, each closed in turn.
    std::vector<std::string> praise() {
        std::vector<std::string> texts;
        // Waits before each look, because the next congratulation may take a moment to follow the
        // one just closed.
        for (run(1500); XScreen::isScreenOpen<TutorialFinished>(); run(1500)) {
            texts.push_back(text("uiTxtTutorialFinished"));
            EXPECT_FALSE(XScreen::isScreenOpen<TutorialScreen>());
            tap("uiBtFinish");
        }
        return texts;
    }
    static std::string praiseFor(Tutorial id) {
        // For RANKING the key is SID_TUT_RANKING_FINISHED, translated into the language of the
        // running game.
        return Loca::translate(fmt::format("SID_TUT_{}_FINISHED", enumName(id)));
    }
};

/// One who has been through all lessons.
struct StrayingPlayer : StrayingNewcomer {
    void SetUp() override {
        skipWelcome();
        // Solved once each, so a test sets a lesson back to 0 to see it praised. Once is not
        // enough to leave MINI_SCHEDULE behind: tests that want the route editor instead set it to
        // 2.
        for (const EnumRow& tutorial : enumRows<Tutorial>()) {
            setSolved(Tutorial{tutorial.value});
        }
    }
};

TEST_F(StrayingPlayer, FindsTheMarkerAgainWhereItWas) {
    showMeHow(TRANSPORTER_WIDTHOUT_SHEDULE);
    ASSERT_TRUE(pointsAtHome());
    // The marker goes when its target is out of sight, but the lesson stays current. Both ways
    // back are tried: dragging the map back, and asking the guide.
    lookElsewhere();
    EXPECT_EQ(markedName(), "");
    EXPECT_EQ(manager().currentId(), MINI_SCHEDULE);
    dragMap(-600);
    EXPECT_TRUE(pointsAtHome());

    lookElsewhere();
    tap("uiBtTutorialGuy");
    tap(waitForElement("uiBtHowTo"));
    run(2500);
    EXPECT_TRUE(pointsAtHome());
}

TEST_F(StrayingPlayer, KeepsTheRouteThatIsBeingEdited) {
    ScheduleManager& editor = ScheduleManager::instance();
    const Colony& home = *Colony::find(ProfileManager::instance().homeColonyId());
    editor.start(firstTransporter().id());
    waitFor([&] { return editor.active(); });
    editor.load(home.id(), GoodType::FOOD);

    for (const Tutorial id : {EXCEED_MONEY_LIMIT, REGISTER, TRANSPORTER_WIDTHOUT_SHEDULE, RANKING}) {
        showMeHow(id);
        EXPECT_TRUE(editor.active()) << enumName(id);
        // A hint without a tutorial class has no lesson to run, so no marker is expected for it.
        EXPECT_TRUE(marked() || !hint(id).tutorialClass()) << enumName(id);
    }
    manager().solve(RANKING);
    praise();
    EXPECT_TRUE(editor.active());
    EXPECT_EQ(editor.schedule().size(), 1);
}

TEST_F(StrayingPlayer, IsPraisedForEachThingInTurn) {
    setSolved(DELIVERY_CHAIN, 0);
    // Sending the chain also solves this one. The lesson being played is praised first, then the
    // one solved along with it.
    setSolved(TRANSPORTER_WIDTHOUT_SHEDULE, 0);
    showMeHow(DELIVERY_CHAIN);
    while (marked()) {
        followMarker();
    }
    EXPECT_EQ(praise(), (std::vector{praiseFor(DELIVERY_CHAIN), praiseFor(TRANSPORTER_WIDTHOUT_SHEDULE)}));

    setSolved(CONNECT_LOCATION, 0);
    setSolved(CONNECT_RANDOM_LOCATION, 0);
    // Without money the connection cannot be made. The question about it is closed unanswered, and
    // the lesson still has to count as learnt.
    setMoney(0);
    showMeHow(CONNECT_RANDOM_LOCATION);
    followMarker();
    followMarker();
    tap(XScreen::openScreen<PopUp>()->find("uiBtClose"));
    EXPECT_EQ(praise(), (std::vector{praiseFor(CONNECT_LOCATION), praiseFor(CONNECT_RANDOM_LOCATION)}))
        << "to know how is enough, without the money";
    EXPECT_FALSE(hint(CONNECT_RANDOM_LOCATION).check());
}

TEST_F(StrayingPlayer, IsNotAskedForWhatHasJustBeenDone) {
    setSolved(RANKING, 0);
    Root::addScreen(make<TutorialScreen>(hint(RANKING)));
    waitForElement("uiBtHowTo");
    // Solved while the guide's dialog is still asking about it, so the dialog has to go and the
    // praise come in its place.
    manager().solve(RANKING);
    EXPECT_EQ(praise(), std::vector{praiseFor(RANKING)});
    EXPECT_FALSE(XScreen::isScreenOpen<TutorialScreen>());
}

TEST_F(StrayingPlayer, GoesOnWithTheLessonAfterOtherPraise) {
    setSolved(CLICK_HELP_FOR_HELP, 0);
    showMeHow(TRANSPORTER_WIDTHOUT_SHEDULE);
    followMarker();
    // A detour in the middle of the lesson, which solves another one. The marker stays away until
    // the praise and the help are closed, then goes on at the next step.
    tap("uiColonySelector/uiBtHelp");
    run(2000);
    EXPECT_EQ(markedName(), "");
    EXPECT_EQ(praise(), std::vector{praiseFor(CLICK_HELP_FOR_HELP)});
    tap(XScreen::openScreen<Help>()->find("uiBtClose"));
    run(1000);
    EXPECT_EQ(markedName().substr(0, 10), "uiBtGoodIn");
}

TEST_F(StrayingPlayer, IsGuidedAsQuicklyWhereFramesTakeLong) {
    constexpr int FRAME_MS = 200;
    const auto runSlowly = [this](int milliseconds) {
        // Passes the same time in fewer frames: 1000 ms are 5 frames here. A guide that counted
        // frames instead of time would not have its marker ready.
        for (int passed = 0; passed < milliseconds; passed += FRAME_MS) {
            frame(FRAME_MS);
        }
    };
    Root::addScreen(make<TutorialScreen>(hint(TRANSPORTER_WIDTHOUT_SHEDULE)));
    tap(waitForElement("uiBtHowTo"));
    runSlowly(1000);
    EXPECT_TRUE(pointsAtHome());

    followMarker();
    followMarker();
    followMarker();
    ASSERT_EQ(markedName(), "uiBtMiniScheduleOk");
    tap("uiBtSelectAll");
    runSlowly(5000);
    EXPECT_TRUE(shown("uiBtTutorialGuy")) << "with no transporter chosen, there is nothing to point at";
}

TEST_F(StrayingPlayer, IsLedPastWhatHidesTheWay) {
    const auto openPanel = [] { firstTransporter().openSelector(); };
    const auto openQuickSend = [] {
        const int home = ProfileManager::instance().homeColonyId();
        Root::addScreen(make<MiniSchedule>(home, GoodType::FOOD, /*fetch=*/false));
    };
    // The first entry spells out its type because the list's element type is deduced from it; the
    // two lambdas have different types.
    for (const std::function<void()>& hideTheWay : {std::function<void()>(openPanel), {openQuickSend}}) {
        for (const Tutorial id : {TRANSPORTER_WIDTHOUT_SHEDULE, FREE_TRANSPORTER_SLOT, CONNECT_RANDOM_LOCATION}) {
            hideTheWay();
            run(1000);
            showMeHow(id);
            EXPECT_TRUE(marked()) << enumName(id);
            // Ends the lesson, so that the next round does not start with this one still running.
            manager().startTutorial(nullptr);
        }
    }
}

TEST_F(StrayingPlayer, IsAdvisedForTheTransporterThatIsOpened) {
    setMoney(50'000);
    setSolved(MINI_SCHEDULE, 2);
    constexpr int TANKER = 3;
    server.addTransporter(TANKER);
    refresh();
    showMeHow(TRANSPORTER_WIDTHOUT_SHEDULE);
    // The lesson began before the editor was opened, so its advice has to follow the transporter
    // being edited and not stay with the first.
    for (const Ref<Transporter>& transporter : fleet().transporters()) {
        ScheduleManager::instance().start(transporter->id());
        run(2500);
        ASSERT_EQ(markedName().substr(0, 16), "uiBtScheduleGood");
        followMarker();
        const GoodType loaded = ScheduleManager::instance().currentLoadType();
        EXPECT_TRUE(transporter->isGoodGood(loaded)) << transporter->name() << " " << enumName(loaded);
    }
}

TEST_F(StrayingPlayer, IsShownARouteOnceItCanBePaid) {
    setSolved(MINI_SCHEDULE, 2);
    sellFoodLicences();
    setMoney(0);
    showMeHow(TRANSPORTER_WIDTHOUT_SHEDULE);
    followMarker();
    ASSERT_NE(markedName().substr(0, 16), "uiBtScheduleGood");
    // Nothing is tapped after this: the marker has to notice the money by itself.
    setMoney(50'000);
    run(1000);
    EXPECT_EQ(markedName().substr(0, 16), "uiBtScheduleGood");
}

TEST_F(StrayingPlayer, InvestsForAsLongAsThereIsTheMoney) {
    setSolved(INVEST, 0);
    sendFirstTransporter();
    crowdTheFactory();
    ASSERT_TRUE(hint(INVEST).check());
    showMeHow(INVEST);
    ASSERT_EQ(markedName(), "uiBtSelect");
    // Changes the client's data alone, which ends the hint's condition but not the lesson. A
    // lesson under way goes on until the money is gone.
    Factory::find(firstTransporter().stops().front().locationId)->applyData({{"waitTimeResult", 10}});
    run(500);
    ASSERT_FALSE(hint(INVEST).check()) << "the wait is short";
    EXPECT_EQ(markedName(), "uiBtSelect");
    setMoney(0);
    run(2500);
    EXPECT_EQ(markedName(), "");
}

TEST_F(StrayingPlayer, SellsTheTransporterThatIsToBeSent) {
    showMeHow(TRANSPORTER_WIDTHOUT_SHEDULE);
    ASSERT_TRUE(pointsAtHome());
    firstTransporter().openSelector();
    run(1000);
    tap("uiBtSell");
    run(1000);
    EXPECT_EQ(markedName(), "") << "another question's answers are not the guide's to choose";
    tap("uiBtA");
    run(2500);
    // The marker goes first, and the lesson itself is given up after a further wait.
    EXPECT_EQ(markedName(), "") << "there is nothing to send";
    run(2500);
    EXPECT_EQ(manager().current(), nullptr);
}

TEST_F(StrayingPlayer, ChoosesFromTheScoutAndIsLedPastTheMissingLicences) {
    setMoney(50'000);
    setSolved(MINI_SCHEDULE, 2);
    server.givePlus();
    refresh();
    showMeHow(TRANSPORTER_WIDTHOUT_SHEDULE);
    followMarker();
    tap("uiBtScout");
    run(1000);
    EXPECT_EQ(markedName(), "") << "the guide would cover the list";
    tap("uiChkAll");
    run(1000);
    tap("uiBtChoose");
    run(1000);
    EXPECT_EQ(markedName(), "uiBtBuyMissingContainer") << "the server refuses the route without them";
    followMarker();
    EXPECT_EQ(markedName(), "uiBtAcceptSchedule");
    followMarker();
    EXPECT_FALSE(firstTransporter().parking());
}

TEST_F(StrayingPlayer, HearsOfWearWithoutTheMoneyForIt) {
    wearOutFirstTransporter();
    // Lack of money must silence neither the hint nor the lesson, which still leads to the
    // maintenance button.
    setMoney(0);
    ASSERT_TRUE(hint(BAD_CONDITION).check());
    showMeHow(BAD_CONDITION);
    followMarker();
    EXPECT_EQ(markedName(), "uiBtMaintenance");
}

TEST_F(StrayingPlayer, IsNotInterruptedByTheGuide) {
    const auto guideSpeaks = [this] {
        run(5000);
        return XScreen::isScreenOpen<TutorialScreen>();
    };
    const Ref<LostAndFound> lottery = Root::addScreen(make<LostAndFound>());
    setSolved(TRANSPORTER_WIDTHOUT_SHEDULE, 0);
    ProfileManager::instance().setSetting(ProfileSettings::HIDE_TED, false);
    EXPECT_FALSE(guideSpeaks()) << "over the lottery";

    setSolved(RANKING, 0);
    // Solved before the lottery closes, so that the praise is already waiting and leaves the guide
    // no gap to speak in.
    manager().solve(RANKING);
    lottery->close();
    EXPECT_FALSE(guideSpeaks()) << "over the praise";
    tap("uiBtFinish");
    EXPECT_TRUE(guideSpeaks());
}

// Plays on with the guide free to speak, as HIDE_TED is not set here, and puts in a stray act now
// and then. Whatever the player does, the five lessons have to be solved in the end.
TEST_F(StrayingNewcomer, StillEndsEachLesson) {
    const std::vector<std::function<void()>> strays{
        [&] { lookElsewhere(); },
        [&] { tapIfFree("uiColonySelector/uiBtHelp"); },
        [&] { tapIfFree("uiBtShop"); },
        [&] { setMoney(0); },
        [&] { tapIfFree("uiBtListSchedule"); },
        [&] { tapIfFree("uiBtResearchMode"); },
        [&] { setMoney(50'000); },
        [&] { tapIfFree("uiBtOpenHabitat"); },
        [&] { tapIfFree("uiBtPlayerRanking"); },
    };
    playToMap();
    waitForElement("uiWelcomeContent");
    const std::vector lessons{WELCOME, MINI_SCHEDULE, UPGRADE_HANGAR, FREE_TRANSPORTER_SLOT,
                              TRANSPORTER_WIDTHOUT_SHEDULE};
    const auto isOpen = [](Tutorial id) { return manager().getTutorialCount(id) == 0; };
    std::size_t strayed = 0;
    for (int move = 0; std::ranges::any_of(lessons, isOpen) || strayed < strays.size(); ++move) {
        ASSERT_LT(move, 120) << "lost in " << enumName(manager().currentId());
        if (move % 3 == 0 && marked()) {
            // On every third move, if something is marked, the next of the 9 strays takes its
            // turn, and the tenth time starts over. The loop needs a full round of them, even if
            // the lessons are solved sooner. The money taken by the fourth comes back with the
            // seventh.
            strays[strayed++ % strays.size()]();
            run(2500);
        }
        goOn();
    }
}

} // namespace
} // namespace quellan::test
