#pragma once

#include <string_view>

#include "screens/stats/RankingScreen.h"

namespace quellan {

/// The rankings while the round runs.
class Ranking : public RankingScreen {
public:
    std::string_view className() const override { return "screens.stats::Ranking"; }

protected:
    void setUp() override {
        RankingScreen::setUp();
        block();
        load("Ranking.xml");
    }
};

} // namespace quellan
