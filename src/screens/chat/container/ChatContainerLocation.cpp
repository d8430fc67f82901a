/*
 * Fills a location's row from what Location::find() has for the linked id, and wires the tap to
 * the map.
 */
#include "screens/chat/container/ChatContainerLocation.h"

#include "game/world/WorldScene.h"
#include "game/world/entities/Factory.h"
#include "screens/GameModes.h"

namespace quellan {

void ChatContainerLocation::setUp() {
    ChatLinkContainer::setUp();
    if (Location* location = Location::find(linkedId())) {
        setText("uiTxtLocationName", location->name());
        setText("uiTxtLocationType", location->typeName());
        setImage("uiImgIcon", as<Factory>(location) ? "bt_round_white_production" : "bt_round_white_habitat");
    }
    // Wired even when the lookup found nothing; the id is copied, so the tap needs no pointer to
    // the location.
    onClick("uiBtChatContainerLocation", [id = linkedId()] {
        gameModes().forceMap();
        WorldScene::get().setCameraTarget(id);
    });
}

} // namespace quellan
