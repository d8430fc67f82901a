// Plays every tutorial against the stand-in, by tapping where its marker points.

#include "GuidedGame.h"
#include "harness/LayoutCheck.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/tutorial/BaseTutorial.h"
#include "screens/tutorial/TutorialFinished.h"
#include "screens/tutorial/TutorialMarker.h"
#include "screens/tutorial/TutorialScreen.h"

namespace quellan::test {
namespace {

using enum Tutorial;

struct Lesson {
    std::string name;
    Tutorial hint;
    /// The steps that the marker shows, in order.
    std::vector<int> steps;
    /// Brings about the hint's condition, and the scene that the player starts from.
    std::function<void(GuidedGame&)> prepare = [](GuidedGame&) {};
};

void PrintTo(const Lesson& lesson, std::ostream* out) {
    *out << lesson.name;
}

void enter(GuidedGame& game, const char* button) {
    game.tap(button);
    game.run(1000);
    game.settle();
}

void makeRoomInHangar(GuidedGame& game) {
    game.upgrade(BuildingType::STORAGE);
    game.skipAnHour();
}

const std::vector<Lesson> LESSONS{
    {"Lottery", FREE_LOTTERY, {1, 2}, [](auto& game) { game.setResource(PlayerResourceType::LOTTERY_TICKETS, 1); }},
    {"BankFromResearch", UPGRADE_BANK, {1, 2, 3, 4}, [](auto& game) { enter(game, "uiBtResearchMode"); }},
    {"MoneyLimit", EXCEED_MONEY_LIMIT, {2, 3, 4}, [](auto& game) { game.setMoney(1e6); }},
    {"Hangar", UPGRADE_HANGAR, {2, 3, 4}},
    {"ComCentre", UPGRADE_COM_CENTER, {2, 3, 4}},
    {"Interval", CHANGE_PRODUCTION_INTERVALL, {2, 3, 4, 5}},
    {"Yard", BUILD_YARD, {2, 3, 4}},
    {"Refinery", BUILD_REFINERY, {2, 3, 4}},
    {"Collect", COLLECT_PRODUCTION, {2, 3}, &GuidedGame::skipAnHour},
    {"Research",
     AVAILABLE_RESEARCH_POINTS,
     {1, 2},
     [](auto& game) { game.setResource(PlayerResourceType::RESEARCH, 10); }},
    {"BuyPlugin", BUY_PLUGIN, {1, 2}, &GuidedGame::dropPlugin},
    {"PlusAccount", FREE_SETTLER_ACCOUNT, {1, 2}},
    {"StarterPackage", STARTER_PACKAGE, {1}, [](auto& game) { game.setResource(PlayerResourceType::POINTS, 1000); }},
    {"BuyTransporter", FREE_TRANSPORTER_SLOT, {3, 4, 5}, makeRoomInHangar},
    {"QuickSend", TRANSPORTER_WIDTHOUT_SHEDULE, {3, 4, 5, 6}},
    {"QuickSendShortOfLicences", TRANSPORTER_WIDTHOUT_SHEDULE, {3, 4, 5, 6, 7}, &GuidedGame::sellFoodLicences},
    {"FirstRoute", TRANSPORTER_WIDTHOUT_SHEDULE, {2, 3, 5, 4, 6}, [](auto& game) { game.setSolved(MINI_SCHEDULE, 2); }},
    {"ChainFromParking", DELIVERY_CHAIN, {2, 4, 5, 6, 7, 9}},
    {"ChainFromRoute", DELIVERY_CHAIN, {2, 3, 4, 5, 6, 7, 9}, [](auto& game) { game.sendFirstTransporter(); }},
    {"LowLoad",
     LOW_TRANSPORTER_LOAD,
     {2, 4, 3},
     [](auto& game) {
         game.sellFoodLicences();
         game.sendFirstTransporter();
     }},
    {"Repair",
     BAD_CONDITION,
     {1, 2, 3},
     [](auto& game) {
         game.wearOutFirstTransporter(0.5); // Exactly at the warning.
         enter(game, "uiBtTransporterList");
     }},
    {"FitPlugin", UNUSED_TRANSPORTER_ITEM, {2, 3, 4, 5}},
    {"Connect", CONNECT_RANDOM_LOCATION, {3, 4}},
    {"Invest",
     INVEST,
     {3, 4, 5},
     [](auto& game) {
         game.sendFirstTransporter();
         game.crowdTheFactory();
     }},
    {"HelpFromHabitat", CLICK_HELP_FOR_HELP, {1, 3, 4}, [](auto& game) { enter(game, "uiBtOpenHabitat"); }},
    {"MiniMap", USE_MAP, {1, 2, 3}},
    {"Ranking", RANKING, {1, 2, 3}},
    {"Register", REGISTER, {1}},
};

class PlayThrough : public testing::TestWithParam<Lesson>, public GuidedGame {
protected:
    static constexpr int MAX_MOVES = 14;

    /// Alternates by test, so that both languages are played.
    PlayThrough() : GuidedGame({.language = GetParam().name.size() % 2 ? "de-DE" : "en-US"}) {}

    void makeMove() {
        const auto* tutorial = as<BaseTutorial>(TutorialManager::instance().current());
        TutorialMarker* marker = XScreen::openScreen<TutorialMarker>();
        PopUp* question = XScreen::openScreen<PopUp>();
        if (question && question->find("uiBtOk")) {
            tap(question->find("uiBtOk"));
        } else if (marker && marker->visible()) {
            mSteps.push_back(tutorial->step());
            savePng(fmt::format("tutorial-{}-{}", GetParam().name, mSteps.size()));
            EXPECT_EQ(layoutProblems(*marker), std::vector<std::string>{});
            tapAt(drawnBox(*marker->find("uiTutRing1")).centre());
        } else if (shown("uiRegisterBlock")) {
            type("uiInputUserName", "Marlene");
            type("uiInputEmail", "marlene@example.org");
            type("uiInputPassword", "correct horse");
            tap("uiBtRegisterAvatar");
        }
        // The cameras take a while to get there.
        for (int i = 0; i < 40; ++i) {
            frame(50);
        }
        settle();
    }

    std::vector<int> mSteps;
};

TEST_P(PlayThrough, TheMarkerLeadsToTheEnd) {
    skipWelcome();
    GetParam().prepare(*this);
    BaseHint& suggestion = hint(GetParam().hint);
    ASSERT_TRUE(suggestion.check());
    Root::addScreen(make<TutorialScreen>(suggestion));
    tap(waitForElement("uiBtHowTo"));
    const Tutorial id = TutorialManager::instance().currentId();
    run(1500);

    for (int move = 0; move < MAX_MOVES && !XScreen::isScreenOpen<TutorialFinished>(); ++move) {
        makeMove();
    }
    savePng(fmt::format("tutorial-{}-end", GetParam().name));
    EXPECT_EQ(mSteps, GetParam().steps);
    ASSERT_EQ(TutorialManager::instance().getTutorialCount(id), 1);

    if (PopUp* question = XScreen::openScreen<PopUp>()) {
        tap(question->find("uiBtOk"));
        settle();
    }
    tap("uiBtFinish");
    settle();
    EXPECT_EQ(TutorialManager::instance().current(), nullptr);
    EXPECT_FALSE(XScreen::isScreenOpen<TutorialMarker>());
}

INSTANTIATE_TEST_SUITE_P(Tutorials, PlayThrough, testing::ValuesIn(LESSONS), testing::PrintToStringParamName());

} // namespace
} // namespace quellan::test
