#include "game/newsfeed/NewsFeedManager.h"

#include <algorithm>
#include <utility>

#include "game/chat/SocialDisplay.h"
#include "support/Hook.h"
#include "system/network/CopyKeeper.h"
#include "system/network/NetRequest.h"

namespace quellan {
namespace {

constexpr int OLDEST_SECONDS = 3'600'000;
constexpr int MOST_MESSAGES = 200;

/// Only what a filter shows can ever be marked as read.
bool hasFilter(NewsFeedType type) {
    return type != NewsFeedType::INVALID && !enumName(type).empty();
}

} // namespace

void NewsFeedManager::init() {
    CopyKeeper::instance().keep(Copies::NEWS, {this, &NewsFeedManager::updateData});
    CopyKeeper::instance().follow([this] { updateData(); });
}

void NewsFeedManager::updateData() {
    call("message/player", {{"seconds", OLDEST_SECONDS}, {"count", MOST_MESSAGES}}, &NewsFeedManager::onNews);
}

void NewsFeedManager::onNews(NetRequest& request) {
    if (!request.data().isArray()) {
        return;
    }
    mNews.clear();
    bool announced = false;
    for (const Value& record : request.data().items()) {
        const auto news = make<News>(record);
        addNews(news);
        if (news->type() == MessageType::ANNOUNCEMENT && !std::exchange(announced, true)) {
            Hook<SocialDisplay>::get().setSystemMessage(news->text());
        }
    }
    mFirstFetch = false;
    dispatchSimpleXEvent(NEWS_UPDATE);
}

void NewsFeedManager::addNews(Ref<News> news) {
    if (mSeenIds.insert(news->id()).second && !mFirstFetch) {
        if (hasFilter(news->newsfeedType())) {
            mUnread.insert(news->newsfeedType());
        }
        dispatchSimpleXEvent(NEW_NEWS, news.get());
        // What other players do is told only by the news.
        if (news->type() == MessageType::PLAYER) {
            CopyKeeper::instance().catchUp(Copies::FRIENDS);
        } else if (news->type() == MessageType::GUILD) {
            CopyKeeper::instance().catchUp(Copies::GUILD);
        }
    }
    mNews.push_back(std::move(news));
}

int NewsFeedManager::numPersonalNews() const {
    return static_cast<int>(std::ranges::count_if(mNews, [](const Ref<News>& news) {
        return news->type() >= MessageType::PLAYER && news->type() <= MessageType::ANNOUNCEMENT;
    }));
}

void NewsFeedManager::markAsRead(NewsFeedType filter) {
    mUnread.erase(filter);
    dispatchSimpleXEvent(READ_NEWS);
}

} // namespace quellan
