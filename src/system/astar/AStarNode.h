#pragma once

#include <vector>

#include "system/astar/AStarConnection.h"

namespace quellan {

struct V3D;

/// A vertex of the route graph, held by the thing that it stands for. A node that is disposed or destroyed takes every
/// connection to and from it along, so nodes may go in any order.
class AStarNode {
public:
    /// What a running search knows about the node.
    struct SearchState {
        double g = 0; ///< cost of the best known way from the start
        double h = 0; ///< estimate of the way to the end
        double f = 0; ///< their sum
        bool visited = false;
        bool closed = false;
        AStarNode* parent = nullptr;
    };

    /// The node follows its owner's position, which has to outlive it.
    AStarNode(int id, const V3D& position) : mId(id), mPosition(position) {}
    AStarNode(int id, V3D&& position) = delete;
    AStarNode(const AStarNode&) = delete;
    AStarNode& operator=(const AStarNode&) = delete;
    ~AStarNode() { dispose(); }

    int id() const { return mId; }
    const V3D& position() const { return mPosition; }
    const std::vector<AStarConnection>& connections() const { return mConnections; }

    /// Sets the one-way connection to the neighbour, replacing an earlier one.
    void addConnection(AStarNode& neighbour, double cost, int flags);
    /// Null when there is none.
    AStarConnection* getConnection(const AStarNode& neighbour);

    /// Connects the two nodes in both directions.
    void connect(AStarNode& neighbour, double cost, int flags);
    /// Changes an existing connection and the one back; does nothing when this node has none to the neighbour.
    void updateConnections(AStarNode& neighbour, double cost, int flags);
    void updateConnectionsFlag(AStarNode& neighbour, int flags);

    void dispose();

    SearchState search;

private:
    template <typename Change>
    void changeBothWays(AStarNode& neighbour, Change change);

    int mId;
    const V3D& mPosition;
    std::vector<AStarConnection> mConnections;
    std::vector<AStarNode*> mReachedFrom;
};

} // namespace quellan
