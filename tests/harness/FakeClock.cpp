/*
 * Moves a simulated time and drives the game's frames with it.
 */
#include "harness/FakeClock.h"

#include <algorithm>
#include <cstdint>

#include "system/clock/ClockManager.h"
#include "system/network/Network.h"
#include "system/utils/Utils.h"

namespace quellan::test {

FakeClock::FakeClock() {
    // mHook is already constructed when this runs.
    Utils::update();
}

void FakeClock::frame(std::uint32_t milliseconds) {
    ClockManager& clock = ClockManager::instance();
    advance(milliseconds);
    Network::instance().poll();
    clock.frame();
    collectGarbage();
}

void FakeClock::run(std::uint32_t milliseconds, std::uint32_t step) {
    // The last frame is cut to fit: 200 ms in steps of 16 make twelve full frames and one of 8.
    for (const std::int64_t end = mNow + milliseconds; mNow < end;) {
        frame(static_cast<std::uint32_t>(std::min<std::int64_t>(step, end - mNow)));
    }
}

} // namespace quellan::test
