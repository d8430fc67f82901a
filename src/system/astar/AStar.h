#pragma once

#include <vector>

#include "system/astar/AStarNode.h"
#include "system/astar/BinaryHeap.h"
#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

namespace quellan {

/// Finds a chain of connections between two nodes of the route graph. The search heads straight for its goal: its
/// estimate is the squared distance, so the path is the first one found and not always the cheapest.
class AStar : public BaseObject, public Singleton<AStar> {
public:
    using Path = std::vector<AStarNode*>;

    /// The nodes from start to end, both included, over connections that share a flag with the mask. Empty when the
    /// end cannot be reached.
    Path search(AStarNode& start, AStarNode& end, int mask);

    static double heuristic(const AStarNode& from, const AStarNode& to);

private:
    void expand(AStarNode& current, const AStarNode& end, int mask);
    static Path pathTo(AStarNode& end);
    void forgetSearch();

    BinaryHeap mOpen;
    std::vector<AStarNode*> mTouched;
};

} // namespace quellan
