/*
 * Lights tracks up and remembers them, so that `clear` can darken the same ones again. A way is
 * split into pairs of neighbours that go through `addTrack`, which holds a track once even where
 * ways overlap.
 */
#include "screens/transporter/route/HighlightedTracks.h"

#include <algorithm>
#include <cstddef>
#include <utility>

#include "game/world/data/TrackManager.h"
#include "game/world/entities/Location.h"
#include "system/astar/AStar.h"
#include "system/astar/AStarNode.h"

namespace quellan {

void HighlightedTracks::addTrack(int fromId, int toId) {
    Track* track = TrackManager::instance().getTrack(fromId, toId);
    if (track && std::ranges::none_of(mTracks, [&](const Weak<Track>& held) { return held.get() == track; })) {
        track->setHighlight(true);
        mTracks.emplace_back(track);
    }
}

void HighlightedTracks::addWay(int fromId, int toId) {
    Location* from = Location::find(fromId);
    Location* to = Location::find(toId);
    if (!from || !to) {
        return;
    }
    const AStar::Path way = AStar::instance().search(from->astarNode(), to->astarNode(), TrackManager::OWN_TRACKS);
    // Starts at 1 to pair each node with the one before it: 3 nodes give 2 tracks, and an empty
    // way gives none.
    for (std::size_t step = 1; step < way.size(); ++step) {
        addTrack(way[step - 1]->id(), way[step]->id());
    }
}

void HighlightedTracks::clear() {
    // Empties the list first and then skips tracks that no longer exist.
    for (const Weak<Track>& track : std::exchange(mTracks, {})) {
        if (track) {
            track->setHighlight(false);
        }
    }
}

} // namespace quellan
