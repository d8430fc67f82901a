// The final rankings of players, guilds and colonies, shown over the home colony when the round has ended.
#pragma once

#include "screens/VeskScreen.h"

namespace quellan {

class Endgame : public VeskScreen {
public:
    std::string_view className() const override { return "screens.stats::Endgame"; }

    /// Shows a ranking tab, and marks the button of its kind.
    void setContent(const Ref<XDisplayObject>& tab);

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void showPlayers();
    void showGuilds();
    void showColonies();
};

} // namespace quellan
