#include "screens/stats/RankingTabGuild.h"

#include "game/guild/GuildManager.h"
#include "game/manager/VCardManager.h"
#include "system/UI/XContainer.h"

namespace quellan {

void RankingTabGuild::init() {
    setVisible("uiBtMyPos", GuildManager::instance().hasGuild());
}

void RankingTabGuild::prefetch(const Value& scores) {
    VCardManager::instance().requestGuildData(idsOf(scores, "id"));
}

Ref<XContainer> RankingTabGuild::makeRow([[maybe_unused]] const Value& entry) {
    // PENDING(GuildContainer): return GuildContainer::create(&context(), entry); LibraryRanking.xml imports its template
    return {};
}

} // namespace quellan
