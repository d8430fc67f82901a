#pragma once

#include "screens/newsfeed/container/NewsFeedContainer.h"
#include "system/locale/Loca.h"

namespace quellan {

/// News of a location, of which the server tells no more than a number.
class NewsFeedLocationContainer : public NewsFeedContainer {
public:
    NewsFeedLocationContainer(XLibrary* context, News& news)
        : NewsFeedContainer(context, news, "tNewsFeedLocationContainer") {}

protected:
    void setUp() override {
        NewsFeedContainer::setUp();
        setTitle("SID_LOCATION_NEWS");
        showMessage(Loca::number(mNews->subtype()));
    }
};

} // namespace quellan
