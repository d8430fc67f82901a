#include "screens/overlay/Endgame.h"

#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/WorldScene.h"

namespace quellan {

void Endgame::setUp() {
    VeskScreen::setUp();
    trackPageView();
    WorldScene::get().setCameraTarget(ProfileManager::instance().homeColonyId());
    rememberCameraTarget();
    load("Endgame.xml");
    onClick("uiBtPlayerRankingTab", &Endgame::showPlayers);
    onClick("uiBtGuildRankingTab", &Endgame::showGuilds);
    onClick("uiBtColonyRankingTab", &Endgame::showColonies);
}

void Endgame::onLoadComplete() {
    showPlayers();
    VeskScreen::onLoadComplete();
}

void Endgame::showPlayers() {
    // PENDING(RankingTab): overlay connects the three tabs
}

void Endgame::showGuilds() {}

void Endgame::showColonies() {
    TutorialManager::instance().solve(Tutorial::RANKING, false);
}

void Endgame::setContent(const Ref<XDisplayObject>& tab) {
    XDisplayObject& content = findSafe("uiContent");
    content.removeChildren();
    content.addChild(tab);
}

} // namespace quellan
