/*
 * Keeps nodes in a vector as a binary tree: the children of index i are at 2i + 1 and 2i + 2, and
 * no parent scores more than its child. Scores are read from the nodes at each comparison, so a
 * changed score must be followed by rescoreElement() before other work on the heap.
 */
#include "system/astar/BinaryHeap.h"

#include <algorithm>
#include <utility>

#include "system/astar/AStarNode.h"

namespace quellan {

void BinaryHeap::push(AStarNode& node) {
    mContent.push_back(&node);
    moveTowardsRoot(mContent.size() - 1);
}

AStarNode* BinaryHeap::pop() {
    if (mContent.empty()) {
        return nullptr;
    }
    AStarNode* least = mContent.front();
    removeAt(0);
    return least;
}

void BinaryHeap::rescoreElement(const AStarNode& node) {
    // Finding the node is a linear search. A node that is not in the heap yields size() and is
    // ignored.
    if (const std::size_t index = indexOf(node); index < size()) {
        moveTowardsRoot(index);
    }
}

void BinaryHeap::remove(const AStarNode& node) {
    if (const std::size_t index = indexOf(node); index < size()) {
        removeAt(index);
    }
}

double BinaryHeap::scoreAt(std::size_t index) const {
    return mScore ? mScore(*mContent[index]) : mContent[index]->search.f;
}

std::size_t BinaryHeap::indexOf(const AStarNode& node) const {
    return static_cast<std::size_t>(std::ranges::find(mContent, &node) - mContent.begin());
}

void BinaryHeap::removeAt(std::size_t index) {
    // Read before the last node takes this place, since the comparison below needs it.
    const double removedScore = scoreAt(index);
    mContent[index] = mContent.back();
    mContent.pop_back();
    if (index == size()) {
        return;
    }
    // The last node may come from another branch and score less than the removed one, so it can
    // have to rise. Otherwise it is no less than the parent, and only the children need checking.
    if (scoreAt(index) < removedScore) {
        moveTowardsRoot(index);
    } else {
        moveTowardsLeaves(index);
    }
}

void BinaryHeap::moveTowardsRoot(std::size_t index) {
    while (index > 0) {
        const std::size_t parent = (index - 1) / 2;
        if (!(scoreAt(index) < scoreAt(parent))) {
            return;
        }
        std::swap(mContent[index], mContent[parent]);
        index = parent;
    }
}

void BinaryHeap::moveTowardsLeaves(std::size_t index) {
    while (true) {
        std::size_t least = index;
        for (const std::size_t child : {2 * index + 1, 2 * index + 2}) {
            // Comparing with the least so far picks the smaller child: under 5, children 3 and 2
            // bring up the 2.
            if (child < size() && scoreAt(child) < scoreAt(least)) {
                least = child;
            }
        }
        if (least == index) {
            return;
        }
        std::swap(mContent[index], mContent[least]);
        index = least;
    }
}

} // namespace quellan
