#pragma once

#include <vector>

#include "system/basic/BaseObject.h"

namespace quellan {

class Track;

/// Highlights the route between two locations for as long as it lives. The route is searched once; without one,
/// nothing is highlighted.
class TrackHighlight : public BaseObject {
public:
    /// `flags` are the types of track that the route may use: `TrackManager::OWN_TRACKS` or `ALL_TRACKS`.
    TrackHighlight(int origin, int destination, int flags)
        : mOrigin(origin), mDestination(destination), mFlags(flags) {}

protected:
    void setUp() override;
    void onDispose() override;

private:
    void highlightStops();
    void unhighlightStops();

    int mOrigin;
    int mDestination;
    int mFlags;
    std::vector<Weak<Track>> mHighlightedTracks;
};

} // namespace quellan
