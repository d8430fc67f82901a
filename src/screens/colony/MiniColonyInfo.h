#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "screens/location/MiniLocationInfo.h"

namespace quellan {

/// A colony's marker: its primary goods with price and stock, and arrows that climb while it grows, the faster the
/// nearer it is to its next level.
class MiniColonyInfo : public MiniLocationInfo {
public:
    std::string_view className() const override { return "screens.colony::MiniColonyInfo"; }
    void setID(int locationId) override;
    void showData() override;
    void update() override;

protected:
    void setUp() override;
    std::string_view layoutTemplate() const override { return "tColonyMiniInfo"; }
    void onViewModeChanged(ViewMode mode) override;
    void showFade(double compactness) override;

private:
    static constexpr int GOOD_SLOTS = 4;
    static constexpr int ARROWS = 5;

    void showPrimaryGood(const Location& colony, int slot);
    void animateGrowth();

    /// What only the detailed look has.
    std::vector<Weak<XDisplayObject>> mDetails;
    Weak<XDisplayObject> mGrowthAnimation;
    std::array<Weak<XDisplayObject>, ARROWS> mArrows;
    double mGrowthCycles = 0;
    double mCyclesPerSecond = 0;
};

} // namespace quellan
