/*
 * Answers the world's requests for panels and markers by creating the matching screen classes, so
 * that the entities need not know them. Panels are opened through their selector and added to the
 * root. Location markers go round in a cycle: they are taken from the pool or made, filled and put
 * on the map, and recycled when no longer needed.
 */
#include "screens/location/EconomyScreens.h"

#include "screens/Root.h"
#include "screens/colony/ColonySelector.h"
#include "screens/colony/MiniColonyInfo.h"
#include "screens/factory/FactorySelector.h"
#include "screens/factory/MiniFactoryInfo.h"
#include "screens/map/UIMapContainer.h"
#include "screens/transporter/TransporterMiniInfo.h"
#include "screens/transporter/TransporterSelector.h"
#include "screens/transporter/route/Schedule.h"

namespace quellan {

namespace {

// Asks the pool first and makes a new marker only if it has none. The marker is not yet filled or
// on the map; showLocationMarker() does both.
template <class MarkerClass>
Ref<XDisplayObject> pooledOrNew() {
    const Ref<MarkerClass> pooled = BaseObject::getPoolObject<MarkerClass>();
    return pooled ? pooled : make<MarkerClass>();
}

} // namespace

XDisplayObject* EconomyScreens::openFactoryPanel(int id, int preselection) {
    return Root::addScreen(BaseSelector::openSelector<FactorySelector>(id, preselection));
}

XDisplayObject* EconomyScreens::openColonyPanel(int id, int preselection) {
    return Root::addScreen(BaseSelector::openSelector<ColonySelector>(id, preselection));
}

XDisplayObject* EconomyScreens::openTransporterPanel(int id) {
    return Root::addScreen(BaseSelector::openSelector<TransporterSelector>(id));
}

Ref<BaseObject> EconomyScreens::createTransporterMarker(Transporter& transporter) {
    return make<TransporterMiniInfo>(transporter);
}

Ref<XDisplayObject> EconomyScreens::createFactoryMarker() {
    return pooledOrNew<MiniFactoryInfo>();
}

Ref<XDisplayObject> EconomyScreens::createColonyMarker() {
    return pooledOrNew<MiniColonyInfo>();
}

void EconomyScreens::showLocationMarker(XDisplayObject& marker, int id) {
    // A marker is disposed with its layer, which its location may outlive.
    if (auto* info = as<MiniLocationInfo>(&marker); info && info->valid()) {
        info->setID(id);
        info->forceDisplayUpdate();
        // Beneath what is shown of a transporter, also when the camera finds the place later.
        UIMapContainer::instance().addChildAt(info, 0);
    }
}

// A marker that has already been disposed is left alone. A live one leaves its parent before it is
// recycled, so that it is not still on the map when it is handed out again.
void EconomyScreens::recycleLocationMarker(XDisplayObject& marker) {
    if (marker.valid()) {
        marker.removeFromParent();
        marker.recycle();
    }
}

void EconomyScreens::forceMapMode() {
    gameModes().forceMap();
}

// Keeps using the editor passed in while it is a Schedule that is still open; for anything else a
// new one is made.
BaseObject* EconomyScreens::showScreen(BaseObject* screen) {
    auto* open = as<Schedule>(screen);
    return Root::addScreen(open && !open->isClosed() ? Ref<Schedule>(open) : make<Schedule>());
}

} // namespace quellan
