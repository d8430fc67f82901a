// Buying the connection of a location. The server checks and takes the price.

#include <algorithm>

#include "game/Notices.h"
#include "game/profile/BonusManager.h"
#include "game/profile/ProfileManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/data/TrackManager.h"
#include "system/config/ConfigManager.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr std::string_view CONNECT_ICON = "bt_round_connect";

} // namespace

// Orders still waiting for the server count as taken, so the limit and the next price already
// include them: 3 connected and 2 ordered make 5.
int TrackManager::numTakenConnections() const {
    return numUsedConnections() + static_cast<int>(mOrdered.size());
}

bool TrackManager::isOrdered(int id) const {
    return std::ranges::find(mOrdered, id) != mOrdered.end();
}

// Can fall below zero, because `buyLocations` queues ids without asking for the limit; callers
// have to compare with `<= 0`.
int TrackManager::numAvailableConnections() const {
    return toInt(BonusManager::instance().getAttribute(AttributeType::FACTORY_LIMIT) - numTakenConnections());
}

void TrackManager::startBuyDialog(int id) {
    if (isOrdered(id)) {
        return;
    }
    // Solved ahead of the limit check, so the tutorial moves on even for a player who is then
    // refused.
    TutorialManager::instance().solve(Tutorial::CONNECT_LOCATION);
    TutorialManager::instance().solve(Tutorial::CONNECT_RANDOM_LOCATION);
    const int available = numAvailableConnections();
    if (available <= 0) {
        Notices::refuse("SID_ERROR_FACTORY_LIMIT_REACHED", CONNECT_ICON);
        return;
    }
    Notices::askOk("SID_INSTALL_SENDER", Loca::translate("SID_INSTALL_SENDER_MESSAGE", {available, connectionPrice()}),
                   CONNECT_ICON, {this, [this, id] { buyLocation(id); }});
}

double TrackManager::connectionPrice(int count) const {
    const Value& factors = ConfigManager::settings()["location"]["buyLocationPriceFactors"];
    double price = 0;
    for (int i = 0; i < count; ++i) {
        // Each further connection is priced as if the ones before it had been made: with 5 taken
        // and a count of 2, the polynomial is summed at 5 and 6.
        price += Utils::polynom(numTakenConnections() + i, factors);
    }
    return price;
}

void TrackManager::buyLocations(const std::vector<int>& ids) {
    // Has to be read before the insertion. A queue that isn't empty has a request on its way, and
    // `onLocationBought` will go on with the new ids by itself.
    const bool idle = mOrdered.empty();
    mOrdered.insert(mOrdered.end(), ids.begin(), ids.end());
    if (idle) {
        buyNext();
    }
}

void TrackManager::buyNext() {
    if (!mOrdered.empty()) {
        // The id stays at the front until the answer comes, which keeps `isOrdered` true for it
        // and gives `onLocationBought` its location.
        call("player/buy/location", {{"locationId", mOrdered.front()}}, &TrackManager::onLocationBought,
             Notices::failureToast({this, &TrackManager::onPurchaseFailed}));
    }
}

void TrackManager::onPurchaseFailed() {
    mOrdered.clear();
    // After a lost answer the server has made the connection, and refuses only the second send.
    ProfileManager::instance().updateData({this, [this] { applyData(ProfileManager::instance().locations()); }});
}

void TrackManager::onLocationBought() {
    const int id = mOrdered.front();
    // Popped before `buyNext`, which sends whatever is at the front and would otherwise order the
    // same location again.
    mOrdered.pop_front();
    buyNext();
    addUserLocation(id);
    Notices::toast("SID_SI_LOCATION_CONNECTED", CONNECT_ICON);
}

} // namespace quellan
