/*
 * Embeds a PlayerContainer for the linked id in the row, then hides its amount and points and
 * makes its name unclickable.
 */
#include "screens/chat/container/ChatContainerPlayer.h"

#include "screens/player/PlayerContainer.h"

namespace quellan {

void ChatContainerPlayer::setUp() {
    ChatLinkContainer::setUp();
    PlayerContainer* player = findSafe("uiPlayerBlock").addChild(make<PlayerContainer>(&context()));
    player->setPlayerId(linkedId());
    player->setVisible("uiTxtAmount", false);
    player->setVisible("uiTxtTerraPoints", false);
    player->findSafe("uiTxtName").setClickable(false);
}

} // namespace quellan
