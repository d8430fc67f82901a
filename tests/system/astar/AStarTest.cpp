/*
 * Builds small graphs by hand and checks which way the search takes through them, as lists of node
 * ids. The fixture numbers nodes in the order in which they are added, so an id is also the index
 * that route takes. The last test works on the heap directly, without a search.
 */
#include "system/astar/AStar.h"

#include <gtest/gtest.h>

#include <deque>
#include <vector>

#include "system/math/V3D.h"

namespace quellan::test {
namespace {

// Separate bits, so that a search can allow both kinds with OWNED | FOREIGN.
constexpr int OWNED = 1;
constexpr int FOREIGN = 2;
using Ids = std::vector<int>;

class AStarTest : public testing::Test {
protected:
    AStarNode& add(double x, double z = 0) {
        return nodes.emplace_back(static_cast<int>(nodes.size()), positions.emplace_back(V3D{x, 0, z}));
    }

    Ids route(int from, int to, int mask) {
        Ids ids;
        for (const AStarNode* node : AStar::instance().search(nodes[from], nodes[to], mask)) {
            ids.push_back(node->id());
        }
        return ids;
    }

    // Deques keep references to their elements valid while they grow at the end, which the tests
    // rely on when they hold several nodes from add.
    std::deque<V3D> positions;
    std::deque<AStarNode> nodes;
};

TEST_F(AStarTest, UsesOnlyTheConnectionsOfTheMask) {
    AStarNode &a = add(0), &b = add(1), &c = add(2);
    a.connect(b, 2, OWNED);
    b.connect(c, 2, FOREIGN);

    EXPECT_EQ(route(0, 2, OWNED), Ids{});
    EXPECT_EQ(route(0, 2, OWNED | FOREIGN), (Ids{0, 1, 2}));
    EXPECT_EQ(route(0, 1, 0), Ids{});
    // A route from a node to itself needs no connection, so even an empty mask finds it.
    EXPECT_EQ(route(1, 1, 0), Ids{1});

    // Nodes a and c share no connection, so this changes nothing. The route opens once the link
    // between b and c gets the flag.
    a.updateConnectionsFlag(c, OWNED);
    EXPECT_EQ(route(2, 0, OWNED), Ids{});
    b.updateConnectionsFlag(c, OWNED);
    EXPECT_EQ(route(2, 0, OWNED), (Ids{2, 1, 0}));
}

TEST_F(AStarTest, TakesACheaperWayToAnOpenNodeButNotAnEqualOne) {
    // The nodes share one position, so distance plays no part and cost decides. At first 5 + 5
    // equals the direct 10 and the direct way stays; with 5 + 4 = 9 the detour wins.
    AStarNode &start = add(0), &between = add(0), &end = add(0);
    start.connect(end, 10, OWNED);
    start.connect(between, 5, OWNED);
    between.connect(end, 5, OWNED);
    EXPECT_EQ(route(0, 2, OWNED), (Ids{0, 2}));

    between.updateConnections(end, 4, OWNED);
    EXPECT_EQ(route(0, 2, OWNED), (Ids{0, 1, 2}));
}

TEST_F(AStarTest, HeadsForTheGoalEvenWhereADetourIsCheaper) {
    // The straight node lies 10 from the goal and the detour about 64. That nearness outweighs the
    // costs, so a way costing 600 is taken over one costing 2.
    AStarNode &start = add(0), &straight = add(90), &detour = add(50, 40), &end = add(100);
    start.connect(straight, 300, OWNED);
    straight.connect(end, 300, OWNED);
    start.connect(detour, 1, OWNED);
    detour.connect(end, 1, OWNED);
    EXPECT_EQ(route(0, 3, OWNED), (Ids{0, 1, 3}));
}

TEST_F(AStarTest, ADestroyedNodeLeavesTheGraph) {
    // The node to be destroyed is added last, because pop_back removes the last one. It therefore
    // has id 2, although it lies in the middle of the route.
    AStarNode &a = add(0), &b = add(2), &gone = add(1);
    a.addConnection(gone, 1, OWNED);
    gone.addConnection(b, 1, OWNED);
    EXPECT_EQ(route(0, 1, OWNED), (Ids{0, 2, 1}));

    nodes.pop_back();
    EXPECT_TRUE(a.connections().empty());
    EXPECT_EQ(route(0, 1, OWNED), Ids{});
}

TEST_F(AStarTest, HeapStaysOrderedThroughRemovalAndRescoring) {
    BinaryHeap heap;
    // Pushed in this order the scores already form a heap, with 10 above 11 and 12, and 4 last
    // below 2. If the last entry fills the gap left by 11, it is smaller than its new parent 10
    // and has to move up, not down.
    for (const double score : {1, 10, 2, 11, 12, 3, 4}) {
        AStarNode& node = add(0);
        node.search.f = score;
        heap.push(node);
    }
    heap.remove(nodes[3]);
    nodes[4].search.f = 0;
    heap.rescoreElement(nodes[4]);

    std::vector<double> scores;
    while (const AStarNode* node = heap.pop()) {
        scores.push_back(node->search.f);
    }
    EXPECT_EQ(scores, (std::vector<double>{0, 1, 2, 3, 4, 10}));
}

} // namespace
} // namespace quellan::test
