#pragma once

#include <string_view>

#include "screens/research/ResearchInfo.h"

namespace quellan {

/// The marker of an era's centre, which leads to the trees of the eras before and after it.
class ResearchCenter : public ResearchInfo {
public:
    explicit ResearchCenter(int era) : ResearchInfo(nullptr), mPhase(era) {}

    int phase() const { return mPhase; }
    void setPhase(int era);

    std::string_view className() const override { return "screens.research::ResearchCenter"; }
    void updateDisplay() override;

protected:
    void setUp() override;

private:
    int mPhase;
};

} // namespace quellan
