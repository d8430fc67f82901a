#pragma once

#include <cstddef>
#include <vector>

namespace quellan {

class AStarNode;

/// The open list of the route search: a min-heap of nodes. Nodes of equal score never pass each other, which keeps the
/// choice between equally good routes stable.
class BinaryHeap {
public:
    using ScoreFunction = double (*)(const AStarNode&);

    /// Without a function, nodes are ordered by their `f`.
    explicit BinaryHeap(ScoreFunction score = nullptr) : mScore(score) {}

    void push(AStarNode& node);
    /// Takes out the node with the least score; null when the heap is empty.
    AStarNode* pop();
    /// Restores the order after the node's score went down.
    void rescoreElement(const AStarNode& node);
    void remove(const AStarNode& node);
    void reset() { mContent.clear(); }

    std::size_t size() const { return mContent.size(); }
    const std::vector<AStarNode*>& content() const { return mContent; }

private:
    double scoreAt(std::size_t index) const;
    std::size_t indexOf(const AStarNode& node) const;
    void removeAt(std::size_t index);
    void moveTowardsRoot(std::size_t index);
    void moveTowardsLeaves(std::size_t index);

    ScoreFunction mScore;
    std::vector<AStarNode*> mContent;
};

} // namespace quellan
