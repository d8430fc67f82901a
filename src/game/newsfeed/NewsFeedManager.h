#pragma once

#include <set>
#include <vector>

#include "game/newsfeed/News.h"
#include "system/basic/Singleton.h"
#include "system/events/XEventDispatcher.h"

namespace quellan {

/// The player's news, and which filters hold some that the player has not seen. What the first fetch brings counts
/// as seen.
class NewsFeedManager : public XEventDispatcher, public Singleton<NewsFeedManager> {
public:
    /// The subject is the `News`.
    static constexpr EventType NEW_NEWS = "newsFeedManager::newNews";
    static constexpr EventType READ_NEWS = "newsFeedManager::readNews";
    /// The list has been replaced.
    static constexpr EventType NEWS_UPDATE = "newsFeedManager::newsUpdates";

    void init();
    /// Fetches the list. A failure changes nothing.
    void updateData();
    void addNews(Ref<News> news);

    /// In the server's order.
    const std::vector<Ref<News>>& news() const { return mNews; }
    /// How many concern the player, their guild or colony, or are announcements.
    int numPersonalNews() const;

    bool hasUnreadNews(NewsFeedType filter) const { return mUnread.contains(filter); }
    int numUnreadNewsfeedTypes() const { return static_cast<int>(mUnread.size()); }
    void markAsRead(NewsFeedType filter);

private:
    void onNews(NetRequest& request);

    bool mFirstFetch = true;
    std::vector<Ref<News>> mNews;
    std::set<int> mSeenIds;
    std::set<NewsFeedType> mUnread;
};

} // namespace quellan
