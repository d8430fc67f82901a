/*
 * Pins down how long objects live, how events are dispatched and how a list may change while it is
 * walked. Disposal ends an object for its users and empties weak links, while its memory stays
 * until collectGarbage finds it unreferenced. The event tests build on that: listeners may dispose
 * objects in the middle of a dispatch, and their memory must hold until it is over.
 */
#include <gtest/gtest.h>

#include <cstddef>
#include <stdexcept>
#include <string>
#include <vector>

#include "system/basic/SafeList.h"
#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

namespace quellan::test {
namespace {

constexpr EventType PING = "ping";

struct NumberEvent : XEvent {
    explicit NumberEvent(int value) : XEvent(PING), number(value) {}
    int number;
};

struct Node : XEventDispatcher {
    using XEventDispatcher::keepAlive;
    void count() { ++calls; }
    void add(const NumberEvent& event) { calls += event.number; }

    int calls = 0;
    Ref<Node> child;
};

struct Leaf : Node {};

struct Manager : BaseObject, Singleton<Manager> {
    // Calling instance() from within setUp has to give this same object rather than start making a
    // second one.
    void setUp() override { sawItself = &instance() == this; }
    bool sawItself = false;
};

TEST(Objects, MemoryLastsUntilCollectionAndWeakLinksUntilDisposal) {
    const std::size_t before = liveObjectCount();
    Ref<Node> parent = make<Node>();
    parent->child = make<Node>();
    const Weak<Node> child = parent->child;
    const Weak<BaseObject> link = parent;
    // A raw pointer can still read the disposed parent, because its memory is not released before
    // the collection below.
    Node* raw = parent;

    BaseObject::kill(parent);
    EXPECT_FALSE(link);
    EXPECT_FALSE(Weak<Node>(raw));
    EXPECT_EQ(raw->child, child);
    EXPECT_THROW(link->valid(), EmptyLinkError);

    collectGarbage();
    // The child goes too, since the parent's reference was the last strong one to it.
    EXPECT_EQ(liveObjectCount(), before);
    // A new object may land at a freed address, and the old weak links must not come alive with
    // it.
    const auto successor = make<Node>();
    EXPECT_FALSE(child || link);
}

TEST(Objects, RunningOperationsAndRescuedObjectsSurviveCollection) {
    // The temporary strong reference is gone at the end of the statement, so keepAlive alone
    // carries this node through the collection.
    const Weak<Node> running = make<Node>();
    running->keepAlive();
    const Weak<Node> dropped = make<Node>();
    // Losing the last strong reference does not free an object at once. A reference taken from the
    // weak link before the collection saves it.
    const Ref<Node> rescued = dropped;
    collectGarbage();
    EXPECT_TRUE(running && dropped);
}

TEST(Objects, OwnedObjectsEndWithTheirOwner) {
    const auto owner = make<Node>();
    const auto kept = owner->registerObject(make<Node>()), freed = owner->registerObject(make<Node>());
    owner->unregister(freed);
    owner->dispose();
    EXPECT_FALSE(kept->valid());
    EXPECT_TRUE(freed->valid());
}

TEST(Objects, PoolsAreByExactClassAndLastInFirstOut) {
    const auto a = make<Node>(), b = make<Node>(), disposed = make<Node>();
    // The pool must take b once although it is recycled twice, must not hand out the node that is
    // disposed later, and must keep the Leaf apart from plain nodes. That leaves b, then a, then
    // nothing.
    for (const Ref<Node>& node : {a, b, b, disposed, Ref<Node>(make<Leaf>())}) {
        node->recycle();
    }
    disposed->dispose();
    EXPECT_EQ(BaseObject::getPoolObject<Node>(), b);
    EXPECT_EQ(BaseObject::getPoolObject<Node>(), a);
    EXPECT_FALSE(BaseObject::getPoolObject<Node>());
}

TEST(Objects, SingleInstancesArePublishedBeforeSetUpAndRemadeAfterDisposal) {
    EXPECT_FALSE(Manager::existing());
    EXPECT_TRUE(Manager::instance().sawItself);
    Manager::instance().dispose();
    EXPECT_FALSE(Manager::existing());
    EXPECT_TRUE(Manager::instance().valid());
}

TEST(Events, RunNewestFirstFromACopyOfTheList) {
    const auto sender = make<Node>();
    std::string trace;
    // In the first dispatch b runs first, being newer, and a still runs although b has just
    // removed it, while the new c has to wait. In the second dispatch c is newest and stops the
    // event before b, which gives "bac".
    const Listener a = sender->registerXEventListener(sender, PING, [&] { trace += 'a'; });
    sender->registerXEventListener(sender, PING, [&](XEvent& event) {
        trace += 'b';
        sender->removeXEventListener(PING, a);
        sender->registerXEventListener(sender, PING, [&](XEvent& next) {
            trace += 'c';
            next.stop = true;
        });
        EXPECT_EQ(event.targetAs<Node>(), sender);
    });
    sender->dispatchSimpleXEvent(PING);
    sender->dispatchSimpleXEvent(PING);
    EXPECT_EQ(trace, "bac");
}

TEST(Events, AMemberFunctionListensOnceAndMayNameTheEventsClass) {
    const auto sender = make<Node>(), listener = make<Node>();
    listener->registerXEventListener(sender, PING, &Node::add);
    // Registering the same member function again adds nothing, so the event's 5 is counted once
    // and a single release leaves the sender without listeners.
    listener->registerXEventListener(sender, PING, &Node::add);
    sender->dispatchXEvent(NumberEvent(5));
    EXPECT_EQ(listener->calls, 5);
    listener->releaseXEventListener(sender, PING, &Node::add);
    EXPECT_FALSE(sender->hasXEventListener(PING));
}

TEST(Events, AListenerMayDisposeItselfAnotherListenerOrTheSender) {
    // The newer listener runs first and kills the sender (0), the older listener (1) or itself
    // (2). The older one still gets its turn in the last case alone.
    for (const int victim : {0, 1, 2}) {
        std::vector<Ref<Node>> nodes = {make<Node>(), make<Node>(), make<Node>()};
        Node *sender = nodes[0], *older = nodes[1], *newer = nodes[2];
        older->registerXEventListener(sender, PING, &Node::count);
        // The text belongs to the closure, so reading its length after the kill checks that the
        // closure outlives its listener's disposal.
        newer->registerXEventListener(sender, PING, [&, text = std::string(40, 'x')] {
            BaseObject::kill(nodes[victim]);
            newer->calls = static_cast<int>(text.size());
        });
        sender->dispatchSimpleXEvent(PING);
        EXPECT_EQ(newer->calls, 40);
        EXPECT_EQ(older->calls, victim == 2 ? 1 : 0);
        collectGarbage();
    }
}

TEST(Events, AListenersErrorEndsTheDispatchAndLeavesTheEventFitForReuse) {
    const auto sender = make<Node>(), listener = make<Node>();
    listener->registerXEventListener(sender, PING, &Node::count);
    // Registered last, this listener runs first, so its error keeps the other from being called.
    listener->registerXEventListener(sender, PING, [] { throw std::runtime_error("no luck"); });
    XEvent event(PING);
    EXPECT_THROW(sender->dispatchXEvent(event), std::runtime_error);
    EXPECT_EQ(listener->calls, 0);
    EXPECT_FALSE(event.valid());
}

TEST(Events, DisposalIsAnnouncedOnceWhileLinksStillHold) {
    const auto sender = make<Node>(), listener = make<Node>();
    const Weak<Node> link = sender;
    listener->registerXEventListener(sender, XEventDispatcher::DISPOSE,
                                     [&](XEvent& event) { listener->calls += event.target == link; });
    sender->dispose();
    sender->dispose();
    EXPECT_EQ(listener->calls, 1);
}

TEST(SafeList, AWalkSeesEveryRemainingEntryOnce) {
    for (const bool reversed : {false, true}) {
        const std::vector nodes = {make<Node>(), make<Node>(), make<Node>(), make<Node>(), make<Node>()};
        const auto added = make<Node>();
        SafeList<Ref<Node>> list;
        for (const auto& node : nodes) {
            list.add(node);
        }
        // At the middle node the walk loses that node and both its neighbours, and gains an entry
        // at either end. Forwards, node 3 is gone before its turn, which gives 11101; backwards it
        // is node 1, which gives 10111. The added node is not visited in either direction.
        const auto visit = [&](Node& node) {
            node.count();
            if (&node == nodes[2]) {
                list.remove(nodes[1]);
                list.remove(&node);
                list.remove(nodes[3]);
                list.insert(0, added);
                list.add(added);
            }
        };
        reversed ? list.forEachReversed(visit) : list.forEach(visit);
        std::string calls;
        for (const auto& node : nodes) {
            calls += std::to_string(node->calls);
        }
        EXPECT_EQ(calls, reversed ? "10111" : "11101");
        EXPECT_EQ(added->calls, 0);
    }
}

} // namespace
} // namespace quellan::test
