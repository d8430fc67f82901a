// A player who does not do as the guide says.

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <string>
#include <string_view>
#include <vector>

#include "GuidedGame.h"
#include "game/schedule/ScheduleManager.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/mtx/LostAndFound.h"
#include "screens/tutorial/BaseTutorial.h"
#include "screens/tutorial/TED.h"
#include "screens/tutorial/TutorialFinished.h"
#include "screens/tutorial/TutorialMarker.h"
#include "screens/tutorial/TutorialScreen.h"
#include "system/locale/Loca.h"

namespace quellan::test {
namespace {

using enum Tutorial;

struct StrayingPlayer : testing::Test, GuidedGame {
    void SetUp() override {
        skipWelcome();
        for (const EnumRow& tutorial : enumRows<Tutorial>()) {
            setSolved(Tutorial{tutorial.value});
        }
    }

    static TutorialManager& manager() { return TutorialManager::instance(); }

    /// As the guide's dialog does it.
    void showMeHow(Tutorial id) {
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
        tap(marked());
        run(2500);
    }
    void dragMap(double distance) {
        for (int i = 0; i < 4; ++i) {
            dragBetween({700, 650 + distance / 2}, {700, 650 - distance / 2});
            run(500);
        }
    }
    static bool pointsAtHome() {
        const Location* home = Location::find(ProfileManager::instance().homeColonyId());
        return marked() && home->miniInfo() && marked() == home->miniInfo()->findVisible("uiBtSelect");
    }
    /// The texts of the congratulations, each closed in turn.
    std::vector<std::string> praise() {
        std::vector<std::string> texts;
        for (; XScreen::isScreenOpen<TutorialFinished>(); run(1500)) {
            texts.push_back(text("uiTxtTutorialFinished"));
            EXPECT_FALSE(XScreen::isScreenOpen<TutorialScreen>());
            tap("uiBtFinish");
        }
        return texts;
    }
    static std::string praiseFor(Tutorial id) {
        return Loca::translate(fmt::format("SID_TUT_{}_FINISHED", enumName(id)));
    }
};

TEST_F(StrayingPlayer, FindsTheMarkerAgainWhereItWas) {
    showMeHow(TRANSPORTER_WIDTHOUT_SHEDULE);
    ASSERT_TRUE(pointsAtHome());
    dragMap(600);
    run(10'000);
    EXPECT_EQ(markedName(), "");
    EXPECT_EQ(manager().currentId(), MINI_SCHEDULE);
    dragMap(-600);
    EXPECT_TRUE(pointsAtHome());

    dragMap(600);
    run(5000);
    tap("uiBtTutorialGuy");
    tap(waitForElement("uiBtHowTo"));
    run(2500);
    EXPECT_TRUE(pointsAtHome());
}

} // namespace
} // namespace quellan::test
