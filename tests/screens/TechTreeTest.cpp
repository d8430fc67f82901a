// The tech tree's places are in its table and the sizes of its cards in their layouts: here they have to fit.

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "harness/LayoutCheck.h"
#include "harness/app/Sites.h"
#include "screens/research/ResearchScreen.h"
#include "system/UI/XText.h"

namespace quellan::test {
namespace {

// Each width occurs only once here, and the era test relies on that: it names its pictures by era
// and width, so two windows of equal width would overwrite each other's picture.
constexpr std::pair<int, int> WINDOWS[] = {{1024, 768}, {1280, 720}, {1680, 720}};
constexpr const char* OVERLAY[] = {"uiTopCenterBlock",    "uiAvatarContainer", "uiNoobBlock", "uiListTransporter",
                                   "uiBtChatButton",      "uiBtRssButton",     "uiEra",       "uiBtTutorialGuy",
                                   "uiBtTransporterList", "uiBtMap",           "uiCompass",   "uiResearchBar"};

/// A card or a button, and the tech that it belongs to.
struct Piece {
    int techId;
    std::string name;
    Rectangle box;
};

// Asks the info of each node for six elements by name and keeps those that are visible while the
// info is visible too. The boxes are copies taken at the moment of the call, so a caller that has
// moved the camera or resized the window must let frames pass and call again.
std::vector<Piece> shownPieces() {
    std::vector<Piece> pieces;
    for (const auto& [id, node] : ResearchRenderer::instance().nodes()) {
        for (const char* name : {"uiCard", "uiBtResearch", "uiBtBuy", "uiBtPrevious", "uiBtNext", "uiTxtPhase"}) {
            if (XDisplayObject* piece = node->researchInfo()->findVisible(name);
                piece && node->researchInfo()->visible()) {
                pieces.push_back({id, fmt::format("{} of {}", name, id), drawnBox(*piece)});
            }
        }
    }
    return pieces;
}

bool overlap(const Rectangle& a, const Rectangle& b) {
    return !intersect(a, b).isEmpty();
}

void expectNoneOnAnother(const std::vector<Piece>& pieces) {
    for (const Piece& one : pieces) {
        for (const Piece& other : pieces) {
            // The smaller ID goes first, so techs 3 and 7 are compared once, as 3 with 7. Pieces
            // of one tech have equal IDs and are left out, since a button may lie on its own card.
            EXPECT_FALSE(one.techId < other.techId && overlap(one.box, other.box)) << one.name << ", " << other.name;
        }
    }
}

/// In canvas units, as it is drawn.
double smallestText() {
    // With no text on show the result stays infinite.
    double smallest = INFINITY;
    forEachShown(ResearchRenderer::instance().screen()->nodeContainer(), [&](XDisplayObject& element) {
        if (auto* text = as<XText>(&element)) {
            // The nominal size is scaled by how much the text is shrunk in drawing: size 40 in a
            // text 50 high that is drawn 25 high counts as 20.
            smallest = std::min(smallest, text->textSize() * drawnBox(*text).height / text->height());
        }
    });
    return smallest;
}

using TechTree = GameTest;

TEST_F(TechTree, EveryEraOpensLegibleAndClearOfTheOverlay) {
    for (int era = 0; era < 8; ++era) {
        server.setEra(era);
        comeToRest(*this);
        gameModes().showResearch();
        comeToRest(*this);
        for (const auto& [width, height] : WINDOWS) {
            SCOPED_TRACE(fmt::format("era {} at {} x {}", era, width, height));
            resize(width, height);
            frames(2);
            const std::vector<Piece> pieces = shownPieces();
            // The checks below are loops over the pieces and would pass on an empty list, so too
            // few pieces end the test here.
            ASSERT_GT(pieces.size(), 8U);
            expectNoneOnAnother(pieces);
            for (const char* name : OVERLAY) {
                const Rectangle box = drawnBox(element(name));
                for (const Piece& piece : pieces) {
                    EXPECT_FALSE(overlap(piece.box, box)) << piece.name << " under " << name;
                }
            }
            EXPECT_GE(smallestText(), 28);
            savePng(fmt::format("tree-era{}-{}", era, width));
        }
    }
}

TEST_F(TechTree, NoCardLiesOnAnotherWhicheverTechIsInTheMiddle) {
    resize(1680, 720);
    gameModes().showResearch();
    comeToRest(*this);
    for (const auto& [id, node] : ResearchRenderer::instance().nodes()) {
        SCOPED_TRACE(fmt::format("around {}", id));
        // The camera jumps instead of gliding, so the three frames below are enough to bring it to
        // rest on the new tech.
        ResearchRenderer::instance().cameraController().setTarget(node->pos(), /*instant=*/true);
        frames(3);
        expectNoneOnAnother(shownPieces());
        savePng(fmt::format("tree-around{}", id));
    }
}

TEST(TechTreeInGerman, TheTextsOfEveryErasCardsFit) {
    // The language and the round are fixed when the game is made, hence a game of its own in place
    // of the fixture. It stands in era 7, and showResearch(era) then opens each era from 0 to 7
    // without a change on the server.
    Game game({.language = "de-DE", .round = {.era = 7}});
    game.playToMap();
    for (int era = 0; era < 8; ++era) {
        gameModes().showResearch(era);
        comeToRest(game);
        for (const auto& [id, node] : ResearchRenderer::instance().nodes()) {
            ResearchRenderer::instance().cameraController().setTarget(node->pos(), /*instant=*/true);
            game.frames(2);
            // Comparing with an empty list, not just asking for emptiness, prints the problems
            // themselves when the test fails.
            EXPECT_EQ(layoutProblems(*node->researchInfo()), std::vector<std::string>{}) << "tech " << id;
        }
    }
}

} // namespace
} // namespace quellan::test
