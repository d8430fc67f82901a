#include "screens/stats/Ranking.h"

#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "screens/stats/RankingTabColony.h"
#include "screens/stats/RankingTabGuild.h"

namespace quellan {

void Ranking::setUp() {
    VeskScreen::setUp();
    trackPageView();
    block();
    load("Ranking.xml");
    onClick("uiBtPlayerRankingTab", &Ranking::showPlayers);
    onClick("uiBtGuildRankingTab", [this] { setContent(make<RankingTabGuild>(this)); });
    onClick("uiBtColonyRankingTab", &Ranking::showColonies);
}

void Ranking::onLoadComplete() {
    VeskScreen::onLoadComplete();
    if (smartPhone()) {
        superSizeScreen();
    }
    showPlayers();
}

void Ranking::showPlayers() {
    setContent(make<RankingTab>(this, ProfileManager::instance().rankingPos()));
}

void Ranking::showColonies() {
    setContent(make<RankingTabColony>(this));
    TutorialManager::instance().solve(Tutorial::RANKING);
}

void Ranking::setContent(const Ref<RankingTab>& tab) {
    XDisplayObject& content = findSafe("uiContent");
    content.removeChildren();
    content.addChild(tab);
    for (const std::string_view button : {"uiBtPlayerRankingTab", "uiBtGuildRankingTab", "uiBtColonyRankingTab"}) {
        findSafe(button).forceState(button == tab->tabButton() ? "selected" : "unselected");
    }
}

} // namespace quellan
