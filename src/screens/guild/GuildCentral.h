#pragma once

#include "screens/VeskScreen.h"

namespace quellan {

/// The player's own guild: its members, its motto, and the donations that lead to the next level and its bonus.
class GuildCentral : public VeskScreen {
public:
    std::string_view className() const override { return "screens.guild::GuildCentral"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void refresh();
    void showLevel();
    void showMembers();
    void showBonuses();
    void showDonors();
    void donate(XButton& button);
    void askToLeave();
};

} // namespace quellan
