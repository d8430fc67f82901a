#pragma once

#include <string_view>

#include "screens/stats/RankingScreen.h"

namespace quellan {

/// The final rankings, shown over the home colony when the round has ended.
class Endgame : public RankingScreen {
public:
    std::string_view className() const override { return "screens.stats::Endgame"; }

protected:
    void setUp() override;
    bool solvesTutorialUnasked() const override { return false; }
};

} // namespace quellan
