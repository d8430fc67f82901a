// Buying the connection of a location. The server checks and takes the price.

#include "game/Notices.h"
#include "game/profile/BonusManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/data/TrackManager.h"
#include "system/config/ConfigManager.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr std::string_view CONNECT_ICON = "bt_round_connect";

} // namespace

int TrackManager::numAvailableConnections() const {
    return toInt(BonusManager::instance().getAttribute(AttributeType::FACTORY_LIMIT) - numUsedConnections());
}

void TrackManager::startBuyDialog(int id) {
    TutorialManager::instance().solve(Tutorial::CONNECT_LOCATION);
    TutorialManager::instance().solve(Tutorial::CONNECT_RANDOM_LOCATION);
    const int available = numAvailableConnections();
    if (available <= 0) {
        Notices::refuse("SID_ERROR_FACTORY_LIMIT_REACHED", CONNECT_ICON);
        return;
    }
    const double price =
        Utils::polynom(numUsedConnections(), ConfigManager::settings()["location"]["buyLocationPriceFactors"]);
    Notices::askOk("SID_INSTALL_SENDER", Loca::translate("SID_INSTALL_SENDER_MESSAGE", {available, price}),
                   CONNECT_ICON, {this, [this, id] { buyLocation(id); }});
}

void TrackManager::buyLocation(int id) {
    call("player/buy/location", {{"locationId", id}}, &TrackManager::onLocationBought, Notices::failureToast(), id);
}

void TrackManager::onLocationBought(NetRequest& request) {
    addUserLocation(request.additional().toInt());
    Notices::toast("SID_SI_LOCATION_CONNECTED", CONNECT_ICON);
}

} // namespace quellan
