/*
 * Loads the layout for the player's own slot and redraws that slot whenever the profile reports an
 * update.
 */
#include "screens/transporter/items/PlayerItemScreen.h"

#include "game/profile/ProfileManager.h"

namespace quellan {

void PlayerItemScreen::setUp() {
    ItemScreen::setUp();
    registerXEventListener(ProfileManager::instance(), ProfileManager::UPDATE_EVENT,
                           &PlayerItemScreen::showCurrentItem);
    load("PlayerItemScreen.xml");
}

} // namespace quellan
