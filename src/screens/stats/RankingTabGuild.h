/*
 * Turns the paged ranking of players into one of guilds by overriding the base's hooks; paging,
 * the row queue and the colony filter stay with the base.
 */
#pragma once

#include <string_view>

#include "game/guild/GuildManager.h"
#include "game/manager/VCardManager.h"
#include "screens/guild/container/GuildContainer.h"
#include "screens/stats/RankingTab.h"

namespace quellan {

/// The tab of the rankings that pages through the guilds, by their points.
class RankingTabGuild : public RankingTab {
public:
    // Without a start position the first page begins at 0.
    explicit RankingTabGuild(XLibrary* context) : RankingTab(context) {}

    std::string_view tabButton() const override { return "uiBtGuildRankingTab"; }

protected:
    void init() override { setVisible("uiBtMyPos", GuildManager::instance().hasGuild()); }
    // With the base's page size of 6, a start of 12 asks for 12 to 17.
    void updateRankingPos() override { requestScores("scores/guilds", mPageSize - 1); }
    void prefetch(const Value& scores) override { VCardManager::instance().requestGuildData(idsOf(scores, "id")); }
    Ref<XContainer> makeRow(const Value& entry) override { return GuildContainer::create(&context(), entry); }
};

} // namespace quellan
