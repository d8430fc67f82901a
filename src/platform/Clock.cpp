#include "platform/Clock.h"

#include <chrono>
#include <ctime>

#include "support/Hook.h"

namespace quellan::platform {

using namespace std::chrono;

namespace {

/// Counts the time that the machine spends asleep, which `steady_clock` leaves out: the game goes on meanwhile.
std::int64_t millisecondsSinceBoot() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return std::int64_t{time.tv_sec} * 1000 + time.tv_nsec / 1'000'000;
}

} // namespace

Clock& Clock::current() {
    return Hook<Clock>::get();
}

std::int64_t Clock::milliseconds() const {
    static const std::int64_t START = millisecondsSinceBoot();
    return millisecondsSinceBoot() - START;
}

double Clock::epochMilliseconds() const {
    return static_cast<double>(
        duration_cast<std::chrono::milliseconds>(system_clock::now().time_since_epoch()).count());
}

int Clock::utcOffset() const {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    return localtime_r(&now, &local) ? static_cast<int>(local.tm_gmtoff) : 0;
}

} // namespace quellan::platform
