#pragma once

#include <string_view>

#include "screens/stats/RankingTab.h"

namespace quellan {

/// The tab of the rankings that pages through the guilds, by their points.
class RankingTabGuild : public RankingTab {
public:
    explicit RankingTabGuild(XLibrary* context) : RankingTab(context) {}

    std::string_view tabButton() const override { return "uiBtGuildRankingTab"; }

protected:
    void init() override;
    void updateRankingPos() override { requestScores("scores/guilds", mPageSize - 1); }
    void prefetch(const Value& scores) override;
    Ref<XContainer> makeRow(const Value& entry) override;
};

} // namespace quellan
