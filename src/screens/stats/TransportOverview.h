#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

class TransporterView;

/// The statistics' tab that lists every place that the fleet serves, with what it loads and unloads there.
class TransportOverview : public VeskScreen {
public:
    TransportOverview() : VeskScreen({.closeable = false}) {}

    std::string_view className() const override { return "screens.stats::TransportOverview"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void listLocations(TransporterView& fleet);
};

} // namespace quellan
