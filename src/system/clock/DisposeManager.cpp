/*
 * Kills the objects counted at the start, each under its own guard, then erases just that front
 * part, so later additions stay queued.
 */
#include "system/clock/DisposeManager.h"

#include <cstddef>
#include <iterator>

#include "system/basic/UncaughtErrors.h"

namespace quellan {

void DisposeManager::update() {
    const auto count = std::ssize(mDisposeObjects);
    for (std::ptrdiff_t i = 0; i < count; ++i) {
        guarded([&] { kill(mDisposeObjects[i]); });
    }
    mDisposeObjects.erase(mDisposeObjects.begin(), mDisposeObjects.begin() + count);
}

} // namespace quellan
