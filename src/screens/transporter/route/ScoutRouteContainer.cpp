/*
 * Shows one suggested run with its good, both ends, time, revenue and amount. It keeps its own
 * copy of the route, from which the accessors answer after the row has been chosen.
 */
#include "screens/transporter/route/ScoutRouteContainer.h"

#include <string>

#include "game/world/WorldScene.h"
#include "game/world/entities/Colony.h"
#include "screens/TextFitting.h"
#include "screens/location/EconomyDisplay.h"
#include "system/locale/Loca.h"

namespace quellan {

ScoutRouteContainer::ScoutRouteContainer(XLibrary* context, const ScoutRoute& route)
    : XContainer(context, templateLayout("tScoutContainer")), mRoute(route) {}

void ScoutRouteContainer::setUp() {
    XContainer::setUp();
    showGood(*this, mRoute.goodType, "uiImgGoodType", "uiImgGoodIcon");
    showEnd("Producer", mRoute.producer);
    showEnd("Receiver", mRoute.receiver);
    setText("uiTxtScoutTime", Loca::time(mRoute.time));
    setText("uiTxtScoutRevenue", Loca::currency(mRoute.revenue));
    setText("uiTxtScoutAmount", Loca::amountPerHour(mRoute.amount));
    onClick("uiBtChoose", [this] { dispatchSimpleXEvent(SELECT); });
}

void ScoutRouteContainer::showEnd(const std::string& end, int locationId) {
    // The element names are put together from `end`: "Producer" gives uiTxtProducer,
    // uiTxtProducerInfo, uiImgProducer and uiBtLocProducer. For an unknown id the texts stay
    // untouched and the factory icon is used.
    if (const Location* location = Location::find(locationId)) {
        showShortened(*this, "uiTxt" + end, location->name());
        showShortened(*this, "uiTxt" + end + "Info", location->typeName());
    }
    setImage("uiImg" + end, Colony::find(locationId) ? "icon_white_colony" : "icon_white_factory");
    // Keeps the id rather than the location, which may be gone by the time of the tap.
    onClick("uiBtLoc" + end, [locationId] { WorldScene::get().setCameraTarget(locationId); });
}

} // namespace quellan
