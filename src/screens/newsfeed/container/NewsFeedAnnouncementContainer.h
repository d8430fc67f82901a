/*
 * Shows an announcement under a fixed icon and title, with the news's own text as the message.
 */
#pragma once

#include "screens/newsfeed/container/NewsFeedContainer.h"

namespace quellan {

/// What the game's operators tell all players.
class NewsFeedAnnouncementContainer : public NewsFeedContainer {
public:
    NewsFeedAnnouncementContainer(XLibrary* context, News& news)
        : NewsFeedContainer(context, news, "tNewsFeedAnnouncementContainer") {}

protected:
    void setUp() override {
        // The base must run first, as it finds the message field that showTranslated() hands on.
        NewsFeedContainer::setUp();
        setIcon(NOTICE_ICON);
        setTitle("SID_TITLE_ANNOUNCEMENT");
        showTranslated(mNews->text());
    }
};

} // namespace quellan
