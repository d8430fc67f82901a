/*
 * Keeps the tracks by key, along with the locations the player has connected and the neighbours
 * that this makes available. `addUserLocation` is where a connection takes effect, for a given
 * list of ids as well as for purchases. Purchases wait in `mOrdered` and go to the server one at a
 * time: `buyNext` sends the front entry, which stays in the queue until its answer arrives, and
 * both answer handlers rely on finding it there.
 */
#include "game/world/data/TrackManager.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <string_view>

#include "game/Notices.h"
#include "game/manager/LocationManager.h"
#include "game/profile/BonusManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/world/entities/Location.h"
#include "support/Numbers.h"
#include "system/astar/AStar.h"
#include "system/config/ConfigManager.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

/// That of a track without a ribbon.
constexpr std::size_t SHORTEST_RECORD = 41;

constexpr std::string_view CONNECT_ICON = "bt_round_connect";

} // namespace

void TrackManager::applyData(std::span<const int> locationIds) {
    for (const int id : locationIds) {
        addUserLocation(id);
    }
}

void TrackManager::addUserLocation(int id) {
    // A location that is already connected changes nothing and sends no event.
    if (!mConnectedSet.insert(id).second) {
        return;
    }
    mConnected.push_back(id);
    makeAvailable(id);
    // An unregistered location is still recorded and announced; its tracks find out in
    // `Track::setUp`, which asks `isUserLocation`.
    if (Location* location = Location::find(id)) {
        LocationManager::instance().addOneTimeRequest(*location);
        location->dispatchSimpleXEvent(Location::CONNECT_EVENT);
        openTracksOf(*location);
    }
    dispatchSimpleXEvent(NEW_LOCATION_EVENT, id);
}

bool TrackManager::makeAvailable(int id) {
    if (std::ranges::find(mAvailable, id) != mAvailable.end()) {
        return false;
    }
    mAvailable.push_back(id);
    return true;
}

void TrackManager::openTracksOf(Location& location) {
    for (const int id : location.getConnectedLocations()) {
        Location* neighbour = Location::find(id);
        // `makeAvailable` comes first so that the id is noted even without a registered neighbour.
        // A neighbour is requested only when it is new to the list.
        if (makeAvailable(id) && neighbour) {
            LocationManager::instance().addOneTimeRequest(*neighbour);
        }
        if (Track* track = getTrack(location.id(), id)) {
            track->setType(Track::TYPE_OWNED);
        }
    }
}

void TrackManager::addTrack(const Ref<Track>& track) {
    for (const int id : {track->origin(), track->destination()}) {
        if (Location* location = Location::find(id)) {
            location->addTrack(*track);
        }
    }
    // The key ignores direction, so a second track between the same two locations takes the first
    // one's place.
    mTracks[track->getKey()] = track;
}

Track* TrackManager::findTrack(int key) const {
    const auto found = mTracks.find(key);
    return found != mTracks.end() ? found->second.get() : nullptr;
}

Track* TrackManager::getTrackByID(std::string_view key) const {
    return findTrack(toInt(parseNumber(key)));
}

// Adds up the costs along the route: two tracks of 120 and 80 give 200. No route, or a step
// without a track, gives NaN, which no later addition removes. A path of a single node gives 0.
double TrackManager::getDistance(Location& from, Location& to, int mask) const {
    const AStar::Path path = AStar::instance().search(from.astarNode(), to.astarNode(), mask);
    double distance = path.empty() ? NOT_A_NUMBER : 0;
    for (std::size_t i = 1; i < path.size(); ++i) {
        const Track* track = getTrack(path[i - 1]->id(), path[i]->id());
        distance += track ? track->costs() : NOT_A_NUMBER;
    }
    return distance;
}

// Adds to the tracks that are there. The locations have to be registered beforehand, and a bad
// record throws with the earlier ones already added.
void TrackManager::read(ByteReader& in) {
    for (std::size_t left = in.checkCount(in.read<std::int32_t>(), SHORTEST_RECORD); left > 0; --left) {
        addTrack(Track::readTrack(in));
    }
}

void TrackManager::write(ByteWriter& out) const {
    out.write<std::int32_t>(static_cast<std::int32_t>(mTracks.size()));
    for (const auto& [key, track] : mTracks) {
        // `Track::write` measures the costs but does not store them, so this keeps memory in step
        // with what is written.
        track->setCosts(track->calcLength());
        track->write(out);
    }
}

void TrackManager::onDispose() {
    clear();
    XEventDispatcher::onDispose();
}

int TrackManager::numTakenConnections() const {
    return numUsedConnections() + static_cast<int>(mOrdered.size());
}

bool TrackManager::isOrdered(int id) const {
    return std::ranges::find(mOrdered, id) != mOrdered.end();
}

// Ordered locations count as taken: with a limit of 8, 5 used and 2 ordered leave 1. The result
// can be negative.
int TrackManager::numAvailableConnections() const {
    return toInt(BonusManager::instance().getAttribute(AttributeType::FACTORY_LIMIT) - numTakenConnections());
}

void TrackManager::startBuyDialog(int id) {
    if (isOrdered(id)) {
        return;
    }
    // To know how is enough: the player may lack the money, or a free connection.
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

// Each further connection is priced as if the ones before it were taken: with 4 taken, a count of
// 3 sums the polynomial at 4, 5 and 6.
double TrackManager::connectionPrice(int count) const {
    const Value& factors = ConfigManager::settings()["location"]["buyLocationPriceFactors"];
    double price = 0;
    for (int i = 0; i < count; ++i) {
        price += Utils::polynom(numTakenConnections() + i, factors);
    }
    return price;
}

void TrackManager::buyLocations(const std::vector<int>& ids) {
    // Asked before the insertion: a queue that was not empty has a request under way, whose answer
    // sends the next.
    const bool idle = mOrdered.empty();
    mOrdered.insert(mOrdered.end(), ids.begin(), ids.end());
    if (idle) {
        buyNext();
    }
}

void TrackManager::buyNext() {
    if (!mOrdered.empty()) {
        call("player/buy/location", {{"locationId", mOrdered.front()}}, &TrackManager::onLocationBought,
             &TrackManager::onPurchaseFailed);
    }
}

void TrackManager::onPurchaseFailed(NetRequest& request) {
    if (isUserLocation(mOrdered.front())) {
        onLocationBought(); // Only the answer was lost.
    } else {
        // A real failure drops the whole queue, not just the front.
        mOrdered.clear();
        Notices::requestFailed(request);
    }
}

void TrackManager::onLocationBought() {
    const int id = mOrdered.front();
    mOrdered.pop_front();
    // Comes before `addUserLocation`, whose listeners might order more. If they did so on an empty
    // queue, `buyLocations` would send the request, and a `buyNext` after that would send it
    // twice.
    buyNext();
    addUserLocation(id);
    Notices::toast("SID_SI_LOCATION_CONNECTED", CONNECT_ICON);
}

} // namespace quellan
