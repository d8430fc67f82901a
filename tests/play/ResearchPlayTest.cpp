/*
 * Plays through the research view with taps and reads the outcome from the screen and from the
 * renderer's nodes. The view is opened by its button or through gameModes(), and moveToTech then
 * brings a node up so that its buttons, texts and bars can be looked for inside it. Two tests put
 * a small tech tree of their own into ResearchManager and answer player/techsById themselves,
 * because they show the research of another player.
 */
#include <gtest/gtest.h>

#include <string>
#include <string_view>

#include "game/manager/TransporterManager.h"
#include "game/research/ResearchManager.h"
#include "harness/app/Sites.h"
#include "system/locale/Loca.h"

namespace quellan::test {
namespace {

constexpr int FIRST_TRANSPORTER = 10;
constexpr int ITS_CARGO_RACK = 11;
constexpr int SECOND_TRANSPORTER = 20;

class ResearchPlay : public GameTest {
protected:
    // Comes to rest after the tap, so that what a test reads next is the state after the press has
    // taken effect.
    void pressAt(int techId, std::string_view button) {
        tap(moveToTech(*this, techId).find(button));
        comeToRest(*this);
    }
};

TEST_F(ResearchPlay, AnUpgradeShowsOnItsTransporter) {
    tap("uiBtResearchMode");
    // The reference is kept while the rack is researched, so the second reading shows that the
    // open node itself is updated and not just one built later.
    const XDisplayObject& capacity = *moveToTech(*this, FIRST_TRANSPORTER).find("uiCAPACITY");
    EXPECT_EQ(text(capacity.find("uiTxtValue")), "5t");
    pressAt(ITS_CARGO_RACK, "uiBtResearch");
    EXPECT_TRUE(showsText("Researched: Cargo rack"));
    EXPECT_EQ(text(capacity.find("uiTxtValue")), "6t");

    tap("uiImgResearchMenu/uiBtClose");
    EXPECT_EQ(gameModes().view(), GameView::MAP);
    EXPECT_TRUE(ResearchRenderer::instance().nodes().empty());
}

TEST_F(ResearchPlay, ResearchingATransporterOpensItsBranchAndItsSale) {
    tap("uiBtResearchMode");
    // The tech after the second transporter, 21, offers no research until 20 is researched.
    EXPECT_FALSE(moveToTech(*this, SECOND_TRANSPORTER + 1).findVisible("uiBtResearch"));
    pressAt(SECOND_TRANSPORTER, "uiBtResearch");
    EXPECT_TRUE(showsText("Researched: Badger"));
    EXPECT_TRUE(moveToTech(*this, SECOND_TRANSPORTER + 1).findVisible("uiBtResearch"));

    pressAt(SECOND_TRANSPORTER, "uiBtBuy");
    const XDisplayObject& marker = moveToTech(*this, SECOND_TRANSPORTER);
    EXPECT_EQ(text(marker.find("uiTxtAmount")), "Owned: 1");
    EXPECT_EQ(text(marker.find("uiTxtPrice")), Loca::currency(TransporterTypes::getCosts(2)));
}

// Eras count from 0 but the phase is shown from 1. Going back from era 7 leads to era 6, shown as
// "7", which is why the text equals the era just left. The last pass goes from era 1 to era 0,
// shown as "1", where no way back is left.
TEST_F(ResearchPlay, LeafsBackThroughAllEras) {
    server.setEra(7);
    comeToRest(*this);
    gameModes().showResearch();
    EXPECT_FALSE(moveToTech(*this, 7 * ResearchNode::IDS_PER_ERA).findVisible("uiBtNext"));
    for (int era = 7; era > 0; --era) {
        pressAt(era * ResearchNode::IDS_PER_ERA, "uiBtPrevious");
        EXPECT_EQ(text("uiTxtPhase"), std::to_string(era));
    }
    EXPECT_FALSE(shown("uiBtPrevious"));
}

TEST_F(ResearchPlay, AnOpenTreeLeadsToThatOfAnEraWhichHasJustBegun) {
    gameModes().showResearch();
    EXPECT_FALSE(moveToTech(*this, 0).findVisible("uiBtNext"));
    // The era changes while the tree is open, so the button must appear without the view being
    // opened again.
    server.setEra(1);
    comeToRest(*this);
    pressAt(0, "uiBtNext");
    EXPECT_EQ(text("uiTxtPhase"), "2");
}

TEST_F(ResearchPlay, ATransporterWithoutFiguresHasEmptyBars) {
    ResearchManager::instance().initData(Value::array(
        {Value{{"id", 0}, {"next", Value::array({9})}}, Value{{"id", 9}, {"x", 20}, {"y", 1}, {"transporter", 1}}}));
    TransporterManager::instance().dispose(); // The types go with it.
    TransporterTypes::initData(Value::array({Value{{"id", 1}}}));
    server.answer("player/techsById", {{"nextRP", 60}});
    gameModes().showResearch(0, 9, server.addPlayer("Adele"));
    EXPECT_EQ(moveToTech(*this, 9).findSafe("uiCAPACITY").findSafe("uiImgProgress2").relativeWidth(), 0);
}

TEST_F(ResearchPlay, ATreeWithACycleAndAGapIsShownAsFarAsItGoes) {
    const auto tech = [](int id, Value next) { return Value{{"id", id}, {"x", id}, {"y", id}, {"next", next}}; };
    // The links run 0 to 9, 9 to 100 and itself, and 100 back to 9 and 0 and on to the unknown 77.
    // Following them blindly would never end.
    ResearchManager::instance().initData(Value::array(
        {tech(0, Value::array({9})), tech(9, Value::array({100, 9})), tech(100, Value::array({9, 0, 77}))}));
    const ExpectWarning warning("Unknown tech 77");
    const int stranger = server.addPlayer("Adele");
    server.answer("player/techsById", {{"nextRP", 60}});
    gameModes().showResearch(0, 100, stranger);
    comeToRest(*this);

    ResearchRenderer& scene = ResearchRenderer::instance();
    // Six links give three nodes, and each node hangs on the one that first led to it.
    EXPECT_EQ(scene.nodes().size(), 3U);
    EXPECT_EQ(scene.getNode(100)->rendererParent(), scene.getNode(9));
    EXPECT_EQ(scene.getNode(9)->rendererParent(), scene.getNode(0));
    EXPECT_EQ(scene.cameraController().target(), (V3D{100, 2, 100}));
    EXPECT_NE(scene.getNode(100)->researchInfo(), scene.getNode(0)->researchInfo()) << "both are centres";
}

} // namespace
} // namespace quellan::test
