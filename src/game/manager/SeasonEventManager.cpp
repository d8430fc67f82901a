#include "game/manager/SeasonEventManager.h"

#include <chrono>

#include "system/utils/Utils.h"

namespace quellan {

void SeasonEventManager::setUp() {
    using namespace std::chrono;
    const year_month_day today{floor<days>(sys_time<duration<double>>(duration<double>(Utils::localTime())))};
    if (today.month() == December && today.day() >= 21d && today.day() <= 30d) {
        mCurrentEvent = WINTER;
    }
}

} // namespace quellan
