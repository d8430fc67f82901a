/*
 * Maintains directed edges together with a reverse list: each edge in mConnections has its source
 * entered once in the target's mReachedFrom. That list lets a node that goes find the edges
 * pointing at it without searching the graph.
 */
#include "system/astar/AStarNode.h"

#include <algorithm>
#include <utility>

namespace quellan {

void AStarNode::addConnection(AStarNode& neighbour, double cost, int flags) {
    const AStarConnection connection{&neighbour, cost, flags};
    // Overwriting in place keeps one edge per neighbour and leaves the reverse entry as it is; a
    // second entry would break the pairing.
    if (AStarConnection* existing = getConnection(neighbour)) {
        *existing = connection;
        return;
    }
    mConnections.push_back(connection);
    neighbour.mReachedFrom.push_back(this);
}

AStarConnection* AStarNode::getConnection(const AStarNode& neighbour) {
    const auto found = std::ranges::find(mConnections, &neighbour, &AStarConnection::node);
    // The pointer leads into the vector, so it holds only until connections are added or removed.
    return found == mConnections.end() ? nullptr : &*found;
}

void AStarNode::connect(AStarNode& neighbour, double cost, int flags) {
    addConnection(neighbour, cost, flags);
    neighbour.addConnection(*this, cost, flags);
}

template <typename Change>
void AStarNode::changeBothWays(AStarNode& neighbour, Change change) {
    AStarConnection* there = getConnection(neighbour);
    if (!there) {
        return;
    }
    change(*there);
    // The way back may be missing, as addConnection() makes one direction only.
    if (AStarConnection* back = neighbour.getConnection(*this)) {
        change(*back);
    }
}

void AStarNode::updateConnections(AStarNode& neighbour, double cost, int flags) {
    changeBothWays(neighbour, [=](AStarConnection& connection) {
        connection.cost = cost;
        connection.flags = flags;
    });
}

void AStarNode::updateConnectionsFlag(AStarNode& neighbour, int flags) {
    changeBothWays(neighbour, [=](AStarConnection& connection) { connection.flags = flags; });
}

void AStarNode::dispose() {
    // Both lists are emptied before they are walked, so a node connected to itself does not alter
    // the list in use, and a second call finds nothing to do.
    for (const AStarConnection& connection : std::exchange(mConnections, {})) {
        std::erase(connection.node->mReachedFrom, this);
    }
    for (AStarNode* source : std::exchange(mReachedFrom, {})) {
        std::erase_if(source->mConnections, [this](const AStarConnection& back) { return back.node == this; });
    }
}

} // namespace quellan
