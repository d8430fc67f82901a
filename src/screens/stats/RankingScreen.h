#pragma once

#include "screens/VeskScreen.h"

namespace quellan {

class RankingTab;

/// The base of the two screens with the rankings of players, guilds and colonies, a tab for each.
class RankingScreen : public VeskScreen {
public:
    /// Replaces the shown tab, and marks its button.
    void setContent(const Ref<RankingTab>& tab);

protected:
    void setUp() override;
    void onLoadComplete() override;

    /// Whether a look at the colonies solves the ranking tutorial also when that is not running.
    virtual bool solvesTutorialUnasked() const { return true; }

private:
    void showPlayers();
    void showColonies();
};

} // namespace quellan
