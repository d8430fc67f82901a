#pragma once

#include <string_view>

#include "screens/factory/FactoryMarker.h"

namespace quellan {

/// Pays into a building site. The factory is built when enough different players have paid.
class FactoryBuild : public FactoryMarker {
public:
    using FactoryMarker::FactoryMarker;
    std::string_view className() const override { return "screens.factory::FactoryBuild"; }

    /// `Factory::UNKNOWN` until the server has told.
    int neededPlayers() const { return mNeededPlayers; }
    void onSliderChange(XSlider& slider) override;

protected:
    void setUp() override;
    void onReady() override;

private:
    void readTerms();
    void setAmount(double steps);
    void askForInvestors();
    void showInvestors(NetRequest& request);
    void showProgressOfBuild();
    void pay(XButton& button);

    /// The money that one step of the slider stands for.
    double mStep = 1;
    double mAmount = 0;
    int mNeededPlayers = -1;
    int mInvestors = 0;
};

} // namespace quellan
