#include "screens/factory/GroupInvestContainer.h"

#include "game/guild/GuildManager.h"
#include "game/manager/VCardManager.h"
#include "game/profile/ProfileManager.h"
#include "screens/player/Avatar.h"
#include "screens/player/PlayerInfo.h"
#include "screens/Root.h"
#include "system/locale/Loca.h"

namespace quellan {

void GroupInvestContainer::setUp() {
    PooledRow::setUp();
    registerXEventListener(find("uiAvatar"), Avatar::PLAYER_DATA_EVENT, &GroupInvestContainer::setAvatarData);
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

    // A picture shows itself when its data comes, which may be that of the row's former use: so its holder decides.
    setVisible("uiPlayerPicture", !isGuild);
    setVisible("uiGuildPicture", isGuild);
    if (isGuild) {
        // PENDING(GuildLogo): give "uiGuildLogo" the guild id
        VCardManager::instance().getGuildData(group.guildId, {this, [this](const Value&) { setGuildData(); }});
    } else {
        find<Avatar>("uiAvatar")->setPlayerId(group.playerId);
    }
}

void GroupInvestContainer::setAvatarData() {
    if (mGroup.guildId == 0) {
        setPlainText("uiTxtName", find<Avatar>("uiAvatar")->playerName());
    }
}

void GroupInvestContainer::setGuildData() {
    if (const Value guild = VCardManager::instance().getGuildData(mGroup.guildId); guild.isSet()) {
        setPlainText("uiTxtName", guild["name"].toText());
    }
}

void GroupInvestContainer::openInfo() {
    if (mGroup.guildId != 0) {
        // PENDING(GuildInfo): Root::addScreen(make<GuildInfo>(mGroup.guildId));
    } else {
        Root::addScreen(make<PlayerInfo>(mGroup.playerId));
    }
}

} // namespace quellan
