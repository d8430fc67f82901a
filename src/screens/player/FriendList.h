#pragma once

#include <string_view>

#include "screens/VeskScreen.h"

namespace quellan {

/// The overlay's panel of friends, followed by the requests that are still open. It fills its parent.
class FriendList : public VeskScreen {
public:
    FriendList() : VeskScreen(INDEPENDENT) {}

    std::string_view className() const override { return "screens.player::FriendList"; }

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void refresh();
};

} // namespace quellan
