/*
 * Searches the route between two locations at set-up, switches on the highlight of each track
 * along it and remembers those tracks, so that disposal can switch off the same ones.
 */
#include "game/world/ground/TrackHighlight.h"

#include <cstddef>
#include <utility>

#include "game/world/data/TrackManager.h"
#include "game/world/entities/Location.h"
#include "system/astar/AStar.h"

namespace quellan {

void TrackHighlight::setUp() {
    BaseObject::setUp();
    highlightStops();
}

void TrackHighlight::highlightStops() {
    Location* origin = Location::find(mOrigin);
    Location* destination = Location::find(mDestination);
    if (!origin || !destination) {
        return;
    }
    const AStar::Path stops = AStar::instance().search(origin->astarNode(), destination->astarNode(), mFlags);
    // Each stop is paired with the one before: three stops give two tracks, and an empty path
    // gives none.
    for (std::size_t i = 1; i < stops.size(); ++i) {
        if (Track* track = TrackManager::instance().getTrack(stops[i - 1]->id(), stops[i]->id())) {
            track->setHighlight(true);
            mHighlightedTracks.emplace_back(track);
        }
    }
}

void TrackHighlight::unhighlightStops() {
    // The list is emptied before the walk, so a second call finds nothing to undo. Tracks may have
    // gone in the meantime.
    for (const Weak<Track>& track : std::exchange(mHighlightedTracks, {})) {
        if (track) {
            track->setHighlight(false);
        }
    }
}

void TrackHighlight::onDispose() {
    unhighlightStops();
    BaseObject::onDispose();
}

} // namespace quellan
