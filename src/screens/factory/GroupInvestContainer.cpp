#include "screens/factory/GroupInvestContainer.h"

#include "game/guild/GuildManager.h"
#include "game/profile/ProfileManager.h"
#include "screens/Root.h"
#include "screens/guild/GuildInfo.h"
#include "screens/guild/GuildLogo.h"
#include "screens/player/Avatar.h"
#include "screens/player/PlayerInfo.h"
#include "system/locale/Loca.h"

namespace quellan {

void GroupInvestContainer::setUp() {
    PooledRow::setUp();
    registerXEventListener(find("uiAvatar"), Avatar::PLAYER_DATA_EVENT, &GroupInvestContainer::setAvatarData);
    registerXEventListener(find("uiGuildLogo"), GuildLogo::DATA_EVENT, &GroupInvestContainer::setGuildData);
    onClick("uiBtSelect", &GroupInvestContainer::openInfo);
}

void GroupInvestContainer::setContainerData(const InvestGroup& group, double share) {
    mGroup = group;
    setText("uiTxtAmount", Loca::currency(group.amount));
    setText("uiTxtShare", Loca::percentage(100 * share, 1));
    setText("uiTxtName", "SID_NA");
    const bool isGuild = group.guildId != 0;
    const bool own = isGuild ? group.guildId == GuildManager::instance().guildId()
                             : group.playerId == ProfileManager::instance().id();
    findSafe("uiImgLeft").applyTemplate(own ? "tColorGold" : "tColorWhite");
    find<GuildLogo>("uiGuildLogo")->setGuildId(group.guildId);
    find<Avatar>("uiAvatar")->setPlayerId(group.playerId);
}

void GroupInvestContainer::setAvatarData() {
    setPlainText("uiTxtName", find<Avatar>("uiAvatar")->playerName());
}

void GroupInvestContainer::setGuildData() {
    setPlainText("uiTxtName", find<GuildLogo>("uiGuildLogo")->guildName());
}

void GroupInvestContainer::openInfo() {
    if (mGroup.guildId != 0) {
        Root::addScreen(make<GuildInfo>(mGroup.guildId));
    } else {
        Root::addScreen(make<PlayerInfo>(mGroup.playerId));
    }
}

} // namespace quellan
