#pragma once

#include "screens/VeskScreen.h"

namespace quellan {

class RankingTab;

/// The rankings of players, guilds and colonies, a tab for each.
class Ranking : public VeskScreen {
public:
    std::string_view className() const override { return "screens.stats::Ranking"; }

    /// Replaces the shown tab, and marks its button.
    void setContent(const Ref<RankingTab>& tab);

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void showPlayers();
    void showColonies();
};

} // namespace quellan
