#pragma once

#include <string_view>

#include "enums/NewsFeedType.h"
#include "screens/VeskScreen.h"

namespace quellan {

class News;
class NewsFeedContainer;

/// The news under one of five filters. What arrives while it is open only lights the filter's mark.
class NewsFeed : public VeskScreen {
public:
    static constexpr int MAX_ENTRIES = 20;

    NewsFeed() : VeskScreen(INDEPENDENT) {}

    std::string_view className() const override { return "screens.newsfeed::NewsFeed"; }
    Ref<NewsFeedContainer> createContainer(News& news);

protected:
    void setUp() override;
    void onLoadComplete() override;

private:
    void choose(NewsFeedType filter);
    void showMarks();
    void showNews();
    void colorButtons();

    NewsFeedType mFilter = NewsFeedType::PLAYER;
};

} // namespace quellan
