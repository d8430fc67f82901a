/*
 * Adapts the ranking tab to guilds: players without one get no button for their own position, and
 * guild data is requested in one batch by entry id.
 */
#include "screens/stats/RankingTabGuild.h"

#include "game/guild/GuildManager.h"
#include "game/manager/VCardManager.h"
#include "screens/guild/container/GuildContainer.h"
#include "system/UI/XContainer.h"

namespace quellan {

void RankingTabGuild::init() {
    setVisible("uiBtMyPos", GuildManager::instance().hasGuild());
}

void RankingTabGuild::prefetch(const Value& scores) {
    VCardManager::instance().requestGuildData(idsOf(scores, "id"));
}

Ref<XContainer> RankingTabGuild::makeRow(const Value& entry) {
    return GuildContainer::create(&context(), entry);
}

} // namespace quellan
