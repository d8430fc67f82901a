#pragma once

#include <string>
#include <string_view>

#include "screens/newsfeed/container/NewsFeedContainer.h"

namespace quellan {

/// News of the player's guild. An application can be accepted in its row.
class NewsFeedGuildContainer : public NewsFeedContainer {
public:
    NewsFeedGuildContainer(XLibrary* context, News& news);

protected:
    void setUp() override;

private:
    void accept(XButton& button);
    void showMemberNews(std::string_view messageKey, int playerId);
    /// The keys of the title and of the message begin with the stem.
    void showTitled(const std::string& keyStem);
    void showMajority(const std::string& keyStem);
};

} // namespace quellan
