#pragma once

#include <cstddef>

#include "system/basic/Ref.h"

namespace quellan {

/// Disposes and frees the objects that have lost their last owner. The main loop calls it after each frame; nothing
/// else may while a frame or an event is running.
void collectGarbage();

/// Disposes the single instances, newest first, then whatever still lives, and frees all that nothing else holds.
void shutDownObjects();

/// How many objects have been made and not yet freed.
std::size_t liveObjectCount();

/// The bookkeeping behind `BaseObject`, `Ref` and `Singleton`; no other code needs it. One thread only.
class ObjectHeap {
public:
    static detail::Life* beginLife(BaseObject& object);
    static void endLife(detail::Life& life);

    /// Owns a single instance until it is disposed, and sets it up.
    static void startSingleton(BaseObject& object);

    /// True while `shutDownObjects` runs.
    static bool isShuttingDown();
};

} // namespace quellan
