#pragma once

#include <string_view>

#include "screens/newsfeed/container/NewsFeedContainer.h"

namespace quellan {

/// News for this player alone. An invitation to a guild and a friend request can be accepted in their rows.
class NewsFeedPlayerContainer : public NewsFeedContainer {
public:
    NewsFeedPlayerContainer(XLibrary* context, News& news);

protected:
    void setUp() override;

private:
    void showInvitation();
    void showLevelUp(std::string_view messageKey, std::string_view icon);
    void showGift();
};

} // namespace quellan
