#pragma once

#include <string_view>

#include "screens/location/LocationSelector.h"

namespace quellan {

class Factory;

/// A factory's panel. It adds the load time with its breakdown, the growth, the guilds' shares, and the way to build
/// or invest.
class FactorySelector : public LocationSelector {
public:
    using LocationSelector::LocationSelector;
    std::string_view className() const override { return "screens.factory::FactorySelector"; }

protected:
    void setUp() override;
    void onDataUpdate() override;
    void highlightGood(GoodType good) override;

private:
    Factory* factory() const;
    /// Null for a place of another kind, whose panel then closes.
    Location* location() const override;
    void showLoadTime();
    void showGuilds();
    void showLeader();
    void showGrowth();
    void openInvestment();
};

} // namespace quellan
