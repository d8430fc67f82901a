/*
 * Fills the four kinds of link rows, each from the id that linkedId() reads out of the message.
 * Items and locations are looked up on the spot, and a player's row is handed to an embedded
 * PlayerContainer. A transporter's row needs the server: setUp() sends the request and onDetails()
 * fills the row later. Each setUp() runs the base's first, then adds its own content.
 */
#include "screens/chat/container/ChatLinkContainers.h"

#include "game/data/TransporterTypes.h"
#include "game/manager/TransporterManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/plugins/Item.h"
#include "game/world/WorldScene.h"
#include "game/world/entities/Factory.h"
#include "game/world/entities/Transporter.h"
#include "screens/GameModes.h"
#include "screens/player/PlayerContainer.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"

namespace quellan {

void ChatContainerItem::setUp() {
    ChatLinkContainer::setUp();
    // The id comes from the message and may match no item; the row then keeps what the base set
    // up.
    if (const Item* item = InventoryManager::instance().getItem(linkedId())) {
        setImage("uiImgBg", item->bg());
        setImage("uiImgIcon", item->icon());
        setText("uiTxtItemBonus", item->bonusText());
        setMessage(item->name());
    }
}

void ChatContainerLocation::setUp() {
    ChatLinkContainer::setUp();
    if (Location* location = Location::find(linkedId())) {
        setText("uiTxtLocationName", location->name());
        setText("uiTxtLocationType", location->typeName());
        setImage("uiImgIcon", as<Factory>(location) ? "bt_round_white_production" : "bt_round_white_habitat");
    }
    // Outside the test above, so a tap moves the camera even for an id that was not found here.
    // The lambda copies the id and holds no pointer to the location.
    onClick("uiBtChatContainerLocation", [id = linkedId()] {
        gameModes().forceMap();
        WorldScene::get().setCameraTarget(id);
    });
}

void ChatContainerPlayer::setUp() {
    ChatLinkContainer::setUp();
    PlayerContainer* player = findSafe("uiPlayerBlock").addChild(make<PlayerContainer>(&context()));
    player->setPlayerId(linkedId());
    player->setVisible("uiTxtAmount", false);
    player->setVisible("uiTxtTerraPoints", false);
    player->findSafe("uiTxtName").setClickable(false);
}

void ChatContainerTransporter::setUp() {
    ChatLinkContainer::setUp();
    onClick("uiBtWatchTransporter", &ChatContainerTransporter::watchOwner);
    call("transporter/details", {{"id", linkedId()}}, &ChatContainerTransporter::onDetails);
}

void ChatContainerTransporter::onDetails(NetRequest& request) {
    const Value& details = request.data();
    const int type = details["typeId"].toInt();
    // Leaving before mOwnerId is set keeps watchOwner() idle for such an answer.
    if (!TransporterTypes::isKnownType(type)) {
        return;
    }
    mOwnerId = details["playerId"].toInt();
    setImage("uiImgItem", TransporterTypes::getTransporterIcon(type));
    setText("uiTxtTransporterName", TransporterTypes::getTypeName(type));

    // Exists just to read the answer through the entity's own accessors; dispose() below ends its
    // use.
    const auto transporter = make<Transporter>();
    transporter->applyData(details);
    setText("uiTxtSpeed", Loca::speed(transporter->speed() * TransporterTypes::speedFactor()));
    setText("uiTxtCapacity", Loca::amount(transporter->capacity()));
    // Reliability is a fraction: 0.85 is passed on as 85.
    setText("uiTxtReliability", Loca::percentage(100 * transporter->reliability()));
    setText("uiTxtEfficiency", Loca::percentage(100 * transporter->efficiency()));
    transporter->dispose();
}

void ChatContainerTransporter::watchOwner() {
    // Still 0 until onDetails() has accepted an answer.
    if (mOwnerId > 0) {
        TransporterManager::instance().createView(mOwnerId);
    }
}

} // namespace quellan
