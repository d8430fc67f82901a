/*
 * Fills a member's row with rank, collected sum and points, and keeps rank and points for the key
 * by which the list sorts it.
 */
#include "screens/guild/container/GuildPlayerRankingContainer.h"

#include <string>
#include <string_view>

#include "enums/GuildRank.h"
#include "support/Numbered.h"
#include "system/locale/Loca.h"

namespace quellan {

void GuildPlayerRankingContainer::showEntry(const Value& member) {
    mRank = member["rank"].toInt();
    mScore = member["score"].toInt();
    // A rank without a name in the enum leaves the text as it was.
    if (!enumName(GuildRank{mRank}).empty()) {
        setText("uiTxtRank", numbered("SID_GUILD_RANK_", mRank));
    }
    if (member.has("collected")) {
        setText("uiTxtCollected", translate("SID_COLLECTED", {member["collected"]}));
    }
    if (member.has("score")) {
        setText("uiTxtTerraPoints", Loca::number(member["score"].toNumber(0)));
        setVisible("uiImgPoints", true);
    }
}

std::string GuildPlayerRankingContainer::getSortValue(std::string_view) const {
    // The rank comes first in the key, so points decide just between equal ranks, where 900 goes
    // before 50.
    return sortKey(mRank) + descendingSortKey(mScore);
}

} // namespace quellan
