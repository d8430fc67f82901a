/*
 * Ties a map marker to a transporter's position handle and adds it to the map's container during
 * its own set-up.
 */
#include "screens/transporter/TransporterMiniInfo.h"

#include "game/world/entities/Transporter.h"
#include "screens/map/UIMapContainer.h"

namespace quellan {

TransporterMiniInfo::TransporterMiniInfo(Transporter& transporter) : mTransporter(&transporter) {}

void TransporterMiniInfo::setUp() {
    WorldMarker::setUp();
    setTarget(mTransporter->posHandle());
    UIMapContainer::instance().addChild(this);
}

} // namespace quellan
