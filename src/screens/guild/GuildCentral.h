#pragma once

#include <string>
#include <string_view>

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
    /// Leaves alone what the player is typing.
    void showMotto();
    void showLevel();
    void showMembers();
    void showBonuses();
    void showDonors();
    void donate(XButton& button);
    void askToLeave();

    /// As the record last had it.
    std::string mMotto;
};

} // namespace quellan
