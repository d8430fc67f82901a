#pragma once

namespace quellan {

class AStarNode;

/// A one-way edge of the route graph. What the flag bits mean is up to whoever builds the graph.
struct AStarConnection {
    AStarNode* node = nullptr;
    double cost = 0;
    int flags = 0;

    bool getFlag(int mask) const { return (flags & mask) != 0; }
};

} // namespace quellan
