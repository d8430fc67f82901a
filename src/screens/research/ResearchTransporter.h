#pragma once

#include <string_view>

#include "screens/research/ResearchInfo.h"

namespace quellan {

/// The marker of a tech that unlocks a transporter type: its figures as researched so far, and the button to buy one.
class ResearchTransporter : public ResearchInfo {
public:
    explicit ResearchTransporter(Tech* tech);

    std::string_view className() const override { return "screens.research::ResearchTransporter"; }
    void updateDisplay() override;

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void buy(XButton& button);

    int mTransporterType;
};

} // namespace quellan
