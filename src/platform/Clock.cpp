#include "platform/Clock.h"

#include <chrono>
#include <ctime>

#include "support/Hook.h"

namespace quellan::platform {

using namespace std::chrono;

Clock& Clock::current() {
    return Hook<Clock>::get();
}

std::uint32_t Clock::milliseconds() const {
    static const auto START = steady_clock::now();
    return static_cast<std::uint32_t>(duration_cast<std::chrono::milliseconds>(steady_clock::now() - START).count());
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
