/*
 * Shows a transporter in two steps: setUp() wires the button and sends the request, and
 * onDetails() fills the row when the answer comes. The button needs the owner's id from that
 * answer, so an earlier tap does nothing.
 */
#include "screens/chat/container/ChatContainerTransporter.h"

#include "game/data/TransporterTypes.h"
#include "game/manager/TransporterManager.h"
#include "game/world/entities/Transporter.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"

namespace quellan {

void ChatContainerTransporter::setUp() {
    ChatLinkContainer::setUp();
    onClick("uiBtWatchTransporter", &ChatContainerTransporter::watchOwner);
    call("transporter/details", {{"id", linkedId()}}, &ChatContainerTransporter::onDetails);
}

void ChatContainerTransporter::onDetails(NetRequest& request) {
    const Value& details = request.data();
    const int type = details["typeId"].toInt();
    // An unknown type ends here, before mOwnerId is set, so the button stays without effect too.
    if (!TransporterTypes::isKnownType(type)) {
        return;
    }
    mOwnerId = details["playerId"].toInt();
    setImage("uiImgItem", TransporterTypes::getTransporterIcon(type));
    setText("uiTxtTransporterName", TransporterTypes::getTypeName(type));

    // A temporary entity turns the raw answer into typed values, and is disposed of once they are
    // shown.
    const auto transporter = make<Transporter>();
    transporter->applyData(details);
    setText("uiTxtSpeed", Loca::speed(transporter->speed() * TransporterTypes::speedFactor()));
    setText("uiTxtCapacity", Loca::amount(transporter->capacity()));
    setText("uiTxtReliability", Loca::percentage(100 * transporter->reliability()));
    setText("uiTxtEfficiency", Loca::percentage(100 * transporter->efficiency()));
    transporter->dispose();
}

void ChatContainerTransporter::watchOwner() {
    if (mOwnerId > 0) {
        TransporterManager::instance().createView(mOwnerId);
    }
}

} // namespace quellan
