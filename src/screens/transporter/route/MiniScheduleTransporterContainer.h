#pragma once

#include <string>
#include <string_view>

#include "screens/transporter/route/ScheduleTransporterContainer.h"

namespace quellan {

/// The quick send's transporter row: parked transporters sort first, and then those that would earn most.
class MiniScheduleTransporterContainer : public ScheduleTransporterContainer {
public:
    using ScheduleTransporterContainer::ScheduleTransporterContainer;

    std::string getSortValue(std::string_view tag) const override;
};

} // namespace quellan
