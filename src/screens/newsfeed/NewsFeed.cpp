/*
 * Lists the news of one filter at a time and remembers the choice in the profile settings. setUp()
 * restores the filter and hooks up listeners and buttons, and onLoadComplete() then paints marks,
 * rows and button colours. choose() repaints the rows and colours and saves the new filter.
 * Building the rows also marks that filter's news as read, while the feed's events repaint nothing
 * but the marks.
 */
#include "screens/newsfeed/NewsFeed.h"

#include <cstdint>
#include <string_view>
#include <utility>

#include "game/newsfeed/NewsFeedManager.h"
#include "game/profile/ProfileManager.h"
#include "screens/newsfeed/container/NewsFeedAnnouncementContainer.h"
#include "screens/newsfeed/container/NewsFeedGlobalContainer.h"
#include "screens/newsfeed/container/NewsFeedGuildContainer.h"
#include "screens/newsfeed/container/NewsFeedLocationContainer.h"
#include "screens/newsfeed/container/NewsFeedPlayerContainer.h"
#include "system/UI/XList.h"

namespace quellan {

namespace {

constexpr std::uint32_t FILTER_COLOR = 0x31B29F;
constexpr std::uint32_t WHITE = 0xFFFFFF;

struct Filter {
    NewsFeedType type;
    std::string_view button;
    std::string_view mark;
};

// The button handlers, the marks and the colours all loop over this table, so a further filter
// needs its row here to be reachable and coloured.
constexpr Filter FILTERS[] = {
    {NewsFeedType::PLAYER, "uiBtPlayer", "uiPlayerNotification"},
    {NewsFeedType::GUILD, "uiBtGuild", "uiGuildNotification"},
    {NewsFeedType::COLONY, "uiBtColony", "uiColonyNotification"},
    {NewsFeedType::GLOBAL, "uiBtGlobal", "uiGlobalNotification"},
    {NewsFeedType::FACTORY, "uiBtFactory", "uiFactoryNotification"},
};

} // namespace

void NewsFeed::setUp() {
    VeskScreen::setUp();
    disableTransitions();
    // mFilter still holds PLAYER here and is passed along as the fallback for a profile without a
    // saved filter.
    mFilter = NewsFeedType{ProfileManager::instance().getSetting(ProfileSettings::NEWSFEED_FILTER, mFilter).toInt()};
    // Reading is listened to as well as arrival, so that a mark can go out again and not only
    // light up.
    for (const EventType change : {NewsFeedManager::READ_NEWS, NewsFeedManager::NEW_NEWS}) {
        registerXEventListener(NewsFeedManager::instance(), change, &NewsFeed::showMarks);
    }
    load("NewsFeed.xml");
    for (const Filter& filter : FILTERS) {
        onClick(filter.button, [this, type = filter.type] { choose(type); });
    }
}

void NewsFeed::onLoadComplete() {
    VeskScreen::onLoadComplete();
    showMarks();
    showNews();
    colorButtons();
}

void NewsFeed::choose(NewsFeedType filter) {
    // The exchange stores the new filter and returns the old one in a single step. Pressing the
    // button of the current filter therefore changes nothing, rebuilds no rows and saves nothing.
    if (std::exchange(mFilter, filter) == filter) {
        return;
    }
    colorButtons();
    showNews();
    ProfileManager::instance().setSetting(ProfileSettings::NEWSFEED_FILTER, filter);
    ProfileManager::instance().saveSettings();
}

void NewsFeed::showMarks() {
    for (const Filter& filter : FILTERS) {
        setVisible(filter.mark, NewsFeedManager::instance().hasUnreadNews(filter.type));
    }
}

void NewsFeed::showNews() {
    NewsFeedManager& feed = NewsFeedManager::instance();
    XList* list = findList("uiList");
    list->clearList(true);
    for (News* news : feed.news()) {
        // Two different limits apply: the news must belong to the filter, and the list must hold
        // fewer than 20 rows. With 30 matches the first 20 in the feed's order are shown and the
        // rest are skipped.
        if (news->newsfeedType() == mFilter && list->length() < MAX_ENTRIES) {
            list->addContainer(createContainer(*news));
        }
    }
    // Also without a row: the server may have dropped the message that lit the mark.
    feed.markAsRead(mFilter);
    // Judged by the rows just built, so it also appears when the feed has news, but none under
    // this filter.
    setVisible("uiTxtNoNews", list->length() == 0);
}

void NewsFeed::colorButtons() {
    for (const Filter& filter : FILTERS) {
        XDisplayObject& button = findSafe(filter.button);
        // The two colours swap places: the chosen button has a coloured face and a white icon, the
        // others a white face and a coloured icon.
        button.setColor("uiImgBtn", filter.type == mFilter ? FILTER_COLOR : WHITE);
        button.setColor("uiImgIco", filter.type == mFilter ? WHITE : FILTER_COLOR);
    }
}

// The row class follows from type(), whereas the filter compares newsfeedType(), so one filter can
// hold rows of different classes. A type without a class of its own gets the plain base row, which
// fills in the date but no title or message.
Ref<NewsFeedContainer> NewsFeed::createContainer(News& news) {
    switch (news.type()) {
        case MessageType::PLAYER:
            return make<NewsFeedPlayerContainer>(this, news);
        case MessageType::GUILD:
            return make<NewsFeedGuildContainer>(this, news);
        case MessageType::LOCATION:
            return make<NewsFeedLocationContainer>(this, news);
        case MessageType::ANNOUNCEMENT:
            return make<NewsFeedAnnouncementContainer>(this, news);
        case MessageType::GLOBAL:
            return make<NewsFeedGlobalContainer>(this, news);
        default:
            return make<NewsFeedContainer>(this, news);
    }
}

} // namespace quellan
