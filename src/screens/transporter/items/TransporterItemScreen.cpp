/*
 * Ties the item screen to slot 0 of one transporter and redraws the slot when that transporter's
 * data changes.
 */
#include "screens/transporter/items/TransporterItemScreen.h"

#include "game/world/entities/Transporter.h"

namespace quellan {

TransporterItemScreen::TransporterItemScreen(Transporter* transporter)
    : ItemScreen(transporter, ItemType::TRANSPORTER, 0) {}

Transporter* TransporterItemScreen::transporter() const {
    return dynamic_cast<Transporter*>(receiver());
}

void TransporterItemScreen::setUp() {
    ItemScreen::setUp();
    registerXEventListener(transporter(), WorldEntity::DATA_UPDATE, &TransporterItemScreen::showCurrentItem);
    load("TransporterItemScreen.xml");
}

void TransporterItemScreen::setReceiver(Transporter& next) {
    // Must come before the base takes the new receiver: `transporter()` still returns the old one
    // here, whose updates would otherwise go on redrawing this slot.
    releaseXEventListeners(transporter());
    registerXEventListener(next, WorldEntity::DATA_UPDATE, &TransporterItemScreen::showCurrentItem);
    ItemScreen::setReceiver(&next);
}

} // namespace quellan
