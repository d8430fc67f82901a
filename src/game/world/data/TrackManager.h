#pragma once

#include <deque>
#include <map>
#include <span>
#include <string_view>
#include <unordered_set>
#include <vector>

#include "game/world/data/Track.h"
#include "system/basic/Singleton.h"

namespace quellan {

class Location;

/// Owns the tracks of the map and knows the player's network: the locations that are connected, which only ever grow
/// in number, and those that lie one track beyond them.
class TrackManager : public XEventDispatcher, public IReadWrite, public Singleton<TrackManager> {
public:
    /// The data is the id of the location that has been connected.
    static constexpr EventType NEW_LOCATION_EVENT = "TrackManagerNewLocation";

    /// Masks for the route search.
    static constexpr int OWN_TRACKS = Track::TYPE_OWNED;
    static constexpr int ALL_TRACKS = Track::TYPE_OWNED | Track::TYPE_NOT_OWNED;

    /// Connects each of the locations.
    void applyData(std::span<const int> locationIds);
    void addUserLocation(int id);
    bool isUserLocation(int id) const { return mConnectedSet.contains(id); }
    /// In the order in which they were connected.
    const std::vector<int>& getUserLocations() const { return mConnected; }
    /// The connected locations and their neighbours.
    const std::vector<int>& availableLocations() const { return mAvailable; }
    int numUsedConnections() const { return static_cast<int>(mConnected.size()); }
    int numAvailableConnections() const;

    /// Asks the player whether to buy the connection, or says that none is left.
    void startBuyDialog(int id);
    void buyLocation(int id) { buyLocations({id}); }
    /// One after the other, since each has to adjoin the network. A refusal ends the series, and drops what has
    /// been ordered since, whose price counted on it.
    void buyLocations(const std::vector<int>& ids);
    /// Its connection is being bought.
    bool isOrdered(int id) const;
    /// What that many more connections cost together, after those that have been ordered.
    double connectionPrice(int count = 1) const;

    /// Links the track to its two locations. It replaces one between the same two.
    void addTrack(const Ref<Track>& track);
    Track* getTrack(int a, int b) const { return findTrack(Track::calcKey(a, b)); }
    /// By its key as a decimal text.
    Track* getTrackByID(std::string_view key) const;
    const std::map<int, Ref<Track>>& tracks() const { return mTracks; }
    /// Forgets the track; its locations keep it.
    void deleteTrack(const Track& track) { mTracks.erase(track.getKey()); }
    /// Disposes every track.
    void clear() { killArray(mTracks); }

    /// The summed costs of the route from one location to the other; NaN when there is none.
    double getDistance(Location& from, Location& to, int mask = OWN_TRACKS) const;

    /// The tracks block of the map file. The objects block has to be read first.
    void read(ByteReader& in) override;
    void write(ByteWriter& out) const override;

protected:
    void onDispose() override;

private:
    Track* findTrack(int key) const;
    /// False when it was available already.
    bool makeAvailable(int id);
    void openTracksOf(Location& location);
    int numTakenConnections() const;
    void buyNext();
    void onPurchaseFailed(NetRequest& request);
    void onLocationBought();

    std::map<int, Ref<Track>> mTracks;
    std::unordered_set<int> mConnectedSet;
    std::vector<int> mConnected;
    std::vector<int> mAvailable;
    /// The request for the first is on its way.
    std::deque<int> mOrdered;
};

} // namespace quellan
