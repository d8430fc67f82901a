#pragma once

#include <string_view>

#include "enums/GoodType.h"
#include "screens/VeskScreen.h"

namespace quellan {

/// Buys or sells licences of one good, as many as the player can pay for or has free.
class LicenseTrade : public VeskScreen {
public:
    explicit LicenseTrade(GoodType good) : VeskScreen({.closeScreens = false}), mGood(good) {}
    std::string_view className() const override { return "screens.transporter::LicenseTrade"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void stepGood(int step);
    void stepAmount(int step);
    void updateDisplay();
    void trade(XButton& button);

    GoodType mGood;
    /// Negative for a sale.
    int mAmount = 0;
};

} // namespace quellan
