/*
 * Aims the camera at the player's home colony, then loads the final ranking's layout.
 */
#include "screens/overlay/Endgame.h"

#include "game/profile/ProfileManager.h"
#include "game/world/WorldScene.h"

namespace quellan {

void Endgame::setUp() {
    RankingScreen::setUp();
    WorldScene::get().setCameraTarget(ProfileManager::instance().homeColonyId());
    load("Endgame.xml");
}

} // namespace quellan
