#include "screens/transporter/route/MiniScheduleTransporterContainer.h"

#include <string>
#include <string_view>

#include "game/world/entities/Transporter.h"

namespace quellan {

std::string MiniScheduleTransporterContainer::getSortValue(std::string_view) const {
    const bool parked = transporter() && transporter()->parking();
    return (parked ? "0" : "1") + (mExpectedRevenue ? descendingSortKey(roundToInt(*mExpectedRevenue)) : sortKey(0));
}

} // namespace quellan
