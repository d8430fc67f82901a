/*
 * Checks how research progress travels from a server answer through the techs to their view, and
 * how a tech finds its name and icon. The fixture loads a small tree, and each test then works on
 * the player's own view of it. Answers are applied when the server settles.
 */
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "game/data/TransporterTypes.h"
#include "game/research/ResearchManager.h"
#include "harness/FakeClock.h"
#include "harness/FakeServer.h"
#include "harness/Warnings.h"
#include "harness/game/RecordedNotices.h"

namespace quellan::test {
namespace {

struct ResearchModel : testing::Test {
    ResearchModel() {
        // Tech 0 names a follower 77 that is not in the list, so loading has to cope with an
        // unknown id. Tech 2 follows both 1 and 3, and completing tech 1 alone is enough to open
        // it.
        ResearchManager::instance().initData(*Value::parse(R"([
            {"id": 0, "points": 0, "next": [1, 77]},
            {"id": 1, "points": 3, "next": [2], "transporter": 4},
            {"id": 2, "points": 5, "upgrade": {"transporter": 4, "upgrade": 0}},
            {"id": 3, "points": 5, "next": [2], "bonus": {"goodType": 1}}])"));
        // Fetched after initData, since the tests read its techs straight away.
        view = ResearchManager::instance().ownView();
    }

    FakeClock time;
    FakeServer server;
    RecordedNotices notices;
    ResearchView* view = nullptr;
};

TEST_F(ResearchModel, CompletingATechTellsItsViewAndItsFollowers) {
    // Set before the listeners are attached, so this step leaves no trace in the events. With 2 of
    // 3 points tech 1 is incomplete and tech 2 stays closed.
    view->getTech(1)->setPoints(2);
    std::string events;
    view->registerXEventListener(view->getTech(1), Tech::RESEARCH_COMPLETE, [&] { events += "done "; });
    view->registerXEventListener(view, ResearchView::RESEARCH_COMPLETE, [&] { events += "view "; });
    view->registerXEventListener(view->getTech(2), Tech::RESEARCH_UPDATE, [&] { events += "next "; });
    view->registerXEventListener(view->getTech(1), Tech::RESEARCH_UPDATE, [&] { events += "self"; });
    EXPECT_FALSE(view->getTech(2)->researchable());

    // Has to be alive while the answer is processed. The unknown tech 9 comes first in the list
    // and must not keep tech 1 behind it from being applied.
    const ExpectWarning unknown("tech 9");
    server.answer("player/research", *Value::parse(R"({"nextRP": 60,
        "techs": [{"techId": 9, "points": 1}, {"techId": 1, "points": 3}]})"));
    view->getTech(1)->research();
    server.settle();
    // Ten seconds bring the announced 60 down to 50.
    time.frame(10'000);

    EXPECT_EQ(events, "done view next self");
    EXPECT_TRUE(view->getTech(2)->researchable());
    EXPECT_TRUE(view->isTransporterResearched(4));
    EXPECT_FALSE(ResearchManager::instance().getView(12).isTransporterResearched(4));
    EXPECT_EQ(view->lastTechId(), 1);
    EXPECT_EQ(view->nextRP(), 50);
}

TEST_F(ResearchModel, ARefusalSaysWhyAndChangesNothing) {
    // The refusal is shown as a toast, and the last tech stays at -1, its value before anything
    // was researched.
    server.fail("player/research", Errors{1});
    view->research(1);
    server.settle();
    EXPECT_EQ(notices.toasts, std::vector<std::string>{"SID_ERROR_NO_RESEARCH_POINTS"});
    EXPECT_EQ(view->lastTechId(), -1);
}

TEST_F(ResearchModel, AnUpgradeIsNamedByItsGain) {
    EXPECT_EQ(view->getTech(2)->icon(), "bt_round_microscope");
    // Loaded after the tech tree on purpose: until the transporter's upgrades are known the icon
    // is a general one, and afterwards the same tech answers with the name and icon of the
    // upgrade's attribute. Neither may be fixed when the tree is loaded.
    TransporterTypes::initData(*Value::parse(R"([{"id": 4, "upgrades": [{"attribute": 1, "mod": {"add": 20}}]}])"));
    EXPECT_EQ(view->getTech(2)->techName(), "Turbocharger");
    EXPECT_EQ(view->getTech(2)->icon(), "icon_tech_speed");
}

} // namespace
} // namespace quellan::test
