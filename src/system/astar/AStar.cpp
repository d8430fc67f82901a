/*
 * Searches the graph by taking the open node with the least f, closing it and scoring its
 * neighbours, until the end is taken or nothing is open. Search state lives in the nodes
 * themselves, so only one search can use them at a time, and forgetSearch() must reset each
 * touched node before the next.
 */
#include "system/astar/AStar.h"

#include <cmath>
#include <cstddef>

#include "system/math/V3D.h"

namespace quellan {

AStar::Path AStar::search(AStarNode& start, AStarNode& end, int mask) {
    mOpen.push(start);
    mTouched.push_back(&start);

    Path path;
    while (AStarNode* current = mOpen.pop()) {
        if (current == &end) {
            path = pathTo(end);
            break;
        }
        expand(*current, end, mask);
    }
    forgetSearch();
    return path;
}

double AStar::heuristic(const AStarNode& from, const AStarNode& to) {
    const V3D way = to.position() - from.position();
    // A way of (3, 4, 0) gives 25, not 5.
    return std::floor(way.x * way.x + way.y * way.y + way.z * way.z);
}

void AStar::expand(AStarNode& current, const AStarNode& end, int mask) {
    current.search.closed = true;
    for (const AStarConnection& connection : current.connections()) {
        AStarNode& neighbour = *connection.node;
        AStarNode::SearchState& state = neighbour.search;
        const double cost = current.search.g + connection.cost;
        if (!connection.getFlag(mask) || state.closed || (state.visited && !(cost < state.g))) {
            continue;
        }
        // The estimate does not depend on the way taken, so it is worked out once per node.
        if (!state.visited) {
            state.h = heuristic(neighbour, end);
        }
        state.parent = &current;
        state.g = cost;
        // The heap orders by f, so f must be final before the node is pushed or rescored. A better
        // way only lowers it, as rescoreElement() requires.
        state.f = cost + state.h;
        if (state.visited) {
            mOpen.rescoreElement(neighbour);
        } else {
            state.visited = true;
            mTouched.push_back(&neighbour);
            mOpen.push(neighbour);
        }
    }
}

AStar::Path AStar::pathTo(AStarNode& end) {
    std::size_t length = 0;
    for (const AStarNode* node = &end; node; node = node->search.parent) {
        ++length;
    }
    Path path(length);
    for (AStarNode* node = &end; node; node = node->search.parent) {
        // Parents lead from the end back to the start, so the path is filled from its last place.
        path[--length] = node;
    }
    return path;
}

// Done as each search ends, so that no pointer to a node is kept while nodes may go.
void AStar::forgetSearch() {
    for (AStarNode* node : mTouched) {
        node->search = {};
    }
    mTouched.clear();
    mOpen.reset();
}

} // namespace quellan
