#include "system/basic/ObjectHeap.h"

#include <cstddef>
#include <cstdint>
#include <deque>
#include <utility>
#include <vector>

#include "system/basic/BaseObject.h"
#include "system/basic/Callback.h"
#include "system/basic/UncaughtErrors.h"

namespace quellan {
namespace {

using detail::Life;

struct Heap {
    std::deque<Life> lives;
    std::vector<Life*> unused;
    std::vector<Life*> ownerless;
    std::vector<Ref<BaseObject>> singletons;
    bool shuttingDown = false;
};

Heap& heap() {
    // Never destroyed: weak links in static storage may look at their records until the very end.
    static Heap& instance = *new Heap;
    return instance;
}

void disposeGuarded(BaseObject& object) {
    guarded([&] { object.dispose(); });
}

/// True when there was anything to dispose.
bool disposeEverything() {
    bool any = false;
    for (auto& singletons = heap().singletons; !singletons.empty();) {
        BaseObject* newest = singletons.back();
        singletons.pop_back();
        disposeGuarded(*newest);
    }
    for (std::size_t i = 0; i < heap().lives.size(); ++i) {
        if (BaseObject* object = heap().lives[i].object; object && object->valid()) {
            disposeGuarded(*object);
            any = true;
        }
    }
    return any;
}

} // namespace

std::uint64_t detail::nextLambdaId() {
    static std::uint64_t sLast = 0;
    return ++sLast;
}

Life* detail::lifeOf(const BaseObject* object) {
    return object ? object->mLife : nullptr;
}

void detail::lostLastOwner(Life* life) {
    if (!std::exchange(life->awaitsCollection, true)) {
        heap().ownerless.push_back(life);
    }
}

void detail::throwEmptyLink() {
    throw EmptyLinkError();
}

Life* ObjectHeap::beginLife(BaseObject& object) {
    Heap& all = heap();
    if (all.unused.empty()) {
        all.unused.push_back(&all.lives.emplace_back());
    }
    Life* life = all.unused.back();
    all.unused.pop_back();
    *life = {.object = &object, .generation = life->generation};
    return life;
}

void ObjectHeap::endLife(Life& life) {
    if (life.awaitsCollection) {
        // Only when a constructor threw after linking to its object.
        std::erase(heap().ownerless, &life);
    }
    life.object = nullptr;
    ++life.generation;
    heap().unused.push_back(&life);
}

void ObjectHeap::startSingleton(BaseObject& object) {
    heap().singletons.emplace_back(&object);
    object.setUp();
}

bool ObjectHeap::isShuttingDown() {
    return heap().shuttingDown;
}

void collectGarbage() {
    std::erase_if(heap().singletons, [](const Ref<BaseObject>& singleton) { return !singleton->valid(); });
    for (auto& ownerless = heap().ownerless; !ownerless.empty();) {
        Life* life = ownerless.back();
        ownerless.pop_back();
        if (life->owners == 0) {
            disposeGuarded(*life->object);
        }
        life->awaitsCollection = false;
        // It may have found a new owner since, even while it was being disposed.
        if (life->owners == 0) {
            delete life->object;
        }
    }
}

void shutDownObjects() {
    heap().shuttingDown = true;
    // Disposing can make objects, so go on until a round finds none. Nothing is freed before all have ended.
    while (disposeEverything()) {
    }
    collectGarbage();
    heap().shuttingDown = false;
}

std::size_t liveObjectCount() {
    return heap().lives.size() - heap().unused.size();
}

} // namespace quellan
