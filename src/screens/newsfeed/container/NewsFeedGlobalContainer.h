#pragma once

#include "screens/newsfeed/container/NewsFeedContainer.h"

namespace quellan {

class Item;

/// News for everybody: a new era, or a gift.
class NewsFeedGlobalContainer : public NewsFeedContainer {
public:
    NewsFeedGlobalContainer(XLibrary* context, News& news)
        : NewsFeedContainer(context, news, "tNewsFeedGlobalContainer") {}

protected:
    void setUp() override;

private:
    void showGift();
    void showItem(const Item& item);
};

} // namespace quellan
