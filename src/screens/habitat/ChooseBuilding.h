#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

/// The buildings that the player can still put on an empty site. Buying one closes it.
class ChooseBuilding : public VeskScreen {
public:
    explicit ChooseBuilding(int hotspotId) : mHotspotId(hotspotId) {}

    std::string_view className() const override { return "screens.habitat::ChooseBuilding"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    int mHotspotId;
};

} // namespace quellan
