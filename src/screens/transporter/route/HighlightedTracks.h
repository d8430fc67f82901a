#pragma once

#include <vector>

#include "system/basic/BaseObject.h"

namespace quellan {

class Track;

/// The tracks that one screen has lit up on the map.
class HighlightedTracks {
public:
    /// The track between two neighbours, if there is one.
    void addTrack(int fromId, int toId);
    /// The way between two locations over the player's own tracks, if there is one.
    void addWay(int fromId, int toId);
    void clear();

private:
    std::vector<Weak<Track>> mTracks;
};

} // namespace quellan
