#pragma once

#include <string_view>

#include "screens/research/ResearchInfo.h"

namespace quellan {

struct TransporterUpgrade;

/// The marker of a tech that improves a transporter type, or the price of a good.
class ResearchUpgrade : public ResearchInfo {
public:
    using ResearchInfo::ResearchInfo;

    std::string_view className() const override { return "screens.research::ResearchUpgrade"; }
    void updateDisplay() override;

protected:
    void setUp() override;

private:
    void showUpgrade(const TransporterUpgrade& upgrade);
    void showBonus();
    /// Shows a plus before what an upgrade adds.
    void placePlus();
};

} // namespace quellan
