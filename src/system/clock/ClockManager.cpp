/*
 * Turns each call of the main loop into one ordered pass: clock objects, due delays, the update
 * event, and then, if over a second has gone by, the tick objects and the tick event. Delays share
 * one vector sorted by due time, and both inserting and running search it by bisection, so that
 * order must hold. Ids tell delays with equal times apart.
 */
#include "system/clock/ClockManager.h"

#include <algorithm>
#include <cstdint>
#include <utility>

#include "system/basic/UncaughtErrors.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr std::uint32_t TICK_INTERVAL_MS = 1000;
constexpr double LONGEST_DELAY_MS = 1e15;

} // namespace

void ClockManager::setUp() {
    mLastUpdateTime = mLastTickTime = Utils::freshTimer();
}

void ClockManager::frame() {
    const double interval = Utils::freshTimer() - mLastUpdateTime;
    // Stores the new interval while taking the old one: 20 ms and then 16 ms give (20 * 0.5 + 16 *
    // 0.5) * 0.001 = 0.018 s.
    mDelta = (std::exchange(mLastInterval, interval) * 0.5 + interval * 0.5) * 0.001;

    update();

    // Long steps refresh the timer themselves, which keeps their time out of the next interval.
    mLastUpdateTime = Utils::timer();
    if (Utils::timer() - mLastTickTime > TICK_INTERVAL_MS) {
        // Starts over from the present time, so a stall of 3.5 s brings one tick and not three.
        mLastTickTime = Utils::timer();
        tick();
    }
}

int ClockManager::getFPS() const {
    return toInt(1 / mDelta);
}

void ClockManager::update() {
    mClockObjects.forEach([](IClockObject& object) { guarded([&] { object.update(); }); });
    runDueDelays();
    guarded([this] { dispatchSimpleXEvent(UPDATE_EVENT, mDelta); });
}

void ClockManager::tick() {
    mTickObjects.forEachReversed([](ITickObject& object) { guarded([&] { object.tick(); }); });
    guarded([this] { dispatchSimpleXEvent(TICK_EVENT); });
}

void ClockManager::runDueDelays() {
    // Callbacks add and cancel delays, so look afresh each time. What they add is not due before `now`.
    const std::int64_t now = Utils::timer();
    while (!mDelays.empty() && mDelays.front().data.tickTime() < now) {
        // The loop condition ensures that at least one delay is due, so stepping back by one is
        // valid. With due times 5, 8 and 12 at time 10, the 8 runs first and then the 5.
        const auto latestDue =
            std::ranges::partition_point(mDelays, [now](const Delay& delay) { return delay.data.tickTime() < now; }) -
            1;
        // Taken out and erased before it runs, because the callback may itself change the vector.
        const Callback<> callback = std::move(latestDue->callback);
        mDelays.erase(latestDue);
        guarded(callback);
    }
}

DelayData ClockManager::addDelay(double milliseconds, Callback<> callback) {
    if (mDelays.size() == mDelays.capacity()) {
        std::erase_if(mDelays, [](const Delay& delay) { return !delay.callback; });
    }
    // Negative waits and NaN become 0, and the cap keeps the cast and the sum within 64 bits.
    const auto wait = static_cast<std::int64_t>(std::min(std::max(0.0, milliseconds), LONGEST_DELAY_MS));
    const DelayData data(++mLastDelayId, Utils::timer() + wait);
    // Finds the first entry not due earlier, so a new 8 goes before the older 8s. As running takes
    // from the back, equal delays run in the order they were added.
    const auto place = std::ranges::partition_point(
        mDelays, [&](const Delay& delay) { return delay.data.tickTime() < data.tickTime(); });
    mDelays.insert(place, {data, std::move(callback)});
    return data;
}

void ClockManager::removeDelay(DelayData delay) {
    std::erase_if(mDelays, [&](const Delay& pending) { return pending.data.mId == delay.mId; });
}

bool ClockManager::isPending(DelayData delay) const {
    return std::ranges::any_of(mDelays,
                               [&](const Delay& pending) { return pending.data.mId == delay.mId && pending.callback; });
}

} // namespace quellan
