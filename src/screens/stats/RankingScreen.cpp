/*
 * Switches one content area between the rankings of players, guilds and colonies. The buttons get
 * their handlers in setUp, the players' tab opens once the layout has loaded, and every switch
 * goes through setContent.
 */
#include "screens/stats/RankingScreen.h"

#include <string_view>

#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "screens/stats/RankingTabColony.h"
#include "screens/stats/RankingTabGuild.h"

namespace quellan {

void RankingScreen::setUp() {
    VeskScreen::setUp();
    trackPageView();
    onClick("uiBtPlayerRankingTab", &RankingScreen::showPlayers);
    onClick("uiBtGuildRankingTab", [this] { setContent(make<RankingTabGuild>(this)); });
    onClick("uiBtColonyRankingTab", &RankingScreen::showColonies);
}

void RankingScreen::onLoadComplete() {
    VeskScreen::onLoadComplete();
    if (smartPhone()) {
        superSizeScreen();
    }
    showPlayers();
}

void RankingScreen::showPlayers() {
    // Passing the player's own position opens the list around it instead of at the top.
    setContent(make<RankingTab>(this, ProfileManager::instance().rankingPos()));
}

void RankingScreen::showColonies() {
    setContent(make<RankingTabColony>(this));
    TutorialManager::instance().solve(Tutorial::RANKING, solvesTutorialUnasked());
}

void RankingScreen::setContent(const Ref<RankingTab>& tab) {
    findSafe("uiContent").turnTo(tab);
    // The tab names its own button, so a further tab must have its button in this list to be
    // marked.
    for (const std::string_view button : {"uiBtPlayerRankingTab", "uiBtGuildRankingTab", "uiBtColonyRankingTab"}) {
        findSafe(button).forceState(button == tab->tabButton() ? "selected" : "unselected");
    }
}

} // namespace quellan
