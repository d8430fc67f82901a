#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

/// The player's personal invitation link, and what inviting others earns.
class InviteRLFriendOverview : public VeskScreen {
public:
    InviteRLFriendOverview() : VeskScreen({.closeable = false, .closeScreens = false}) {}

    std::string_view className() const override { return "screens.player::InviteRLFriendOverview"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void showRewards();
    void showLink(NetRequest& request);
};

} // namespace quellan
