/*
 * Fills a list row from a player's card. setContainerData passes the entry to showEntry and binds
 * the id; setPlayerId then resets the row to neutral values and hands the id to the embedded
 * avatar. The avatar's events bring the rest: onPlayerData shows the card, and onGuildData the
 * guild's name, which comes from the emblem. Rows are reused, so what one player sets must be
 * reset for the next.
 */
#include "screens/player/PlayerContainer.h"

#include <cstddef>
#include <string>
#include <string_view>

#include "game/manager/VCardManager.h"
#include "game/manager/VCardPlayerData.h"
#include "game/profile/ProfileManager.h"
#include "screens/ChatLink.h"
#include "screens/Root.h"
#include "screens/guild/GuildLogo.h"
#include "screens/player/Avatar.h"
#include "screens/player/PlayerInfo.h"
#include "support/Numbered.h"
#include "support/Text.h"
#include "system/UI/events/XUITouchAction.h"

namespace quellan {

namespace {

constexpr int BEST_BADGE = 5;

/// One badge down for each power of ten.
int badgeOf(int rank) {
    int badge = BEST_BADGE;
    // Rank 1 keeps badge 5, ranks 2 to 10 get 4, up to 100 get 3, up to 1000 get 2, and all others
    // 1, where the loop ends long before limit could overflow.
    for (int limit = 1; rank > limit && badge > 1; limit *= 10) {
        --badge;
    }
    return badge;
}

} // namespace

Ref<PlayerContainer> PlayerContainer::create(XLibrary* context, const Value& entry) {
    return takeRow<PlayerContainer>(context, entry);
}

Value PlayerContainer::playerLink(int playerId) {
    return chatLink(ChatDataTypes::PLAYER, playerId);
}

void PlayerContainer::setContainerData(const Value& entry) {
    // Runs before the id is bound, so within showEntry playerId() is still that of the last use.
    showEntry(entry);
    setPlayerId(entry["userId"].toInt(entry["playerId"].toInt(entry["id"].toInt())));
}

void PlayerContainer::setPlayerId(int id) {
    mPlayerId = id;
    onClick("uiBtPlayer", [id] { Root::addScreen(make<PlayerInfo>(id)); });
    setVisible("uiPlayerBadge", false);
    setText("uiTxtName", "SID_NA");
    setText("uiTxtGuild", "SID_NA");
    findSafe("uiTxtName").setData({});
    findSafe("uiImgLeft").applyTemplate("tColorWhite");
    // A time so far back saturates to presence 0: grey, with the inactive tooltip.
    Avatar::applyOnlineState(find("uiImgOnline"), false, -INFINITE);

    auto* avatar = find<Avatar>("uiAvatar");
    // Both listeners go in before setPlayerId, which may raise the events within the call.
    registerXEventListener(avatar, Avatar::PLAYER_DATA_EVENT, &PlayerContainer::onPlayerData);
    registerXEventListener(avatar, Avatar::GUILD_DATA_EVENT, &PlayerContainer::onGuildData);
    avatar->setShowOnlineState(false);
    avatar->setPlayerId(id);
}

void PlayerContainer::onPlayerData() {
    if (const VCardPlayerData* card = VCardManager::instance().getPlayerData(mPlayerId)) {
        showCard(*card);
    }
}

void PlayerContainer::showCard(const VCardPlayerData& card) {
    setTextLimited("uiTxtName", card.name());
    findSafe("uiTxtName").setData(playerLink(mPlayerId));
    setBestRank(card.bestRank());
    Avatar::applyOnlineState(find("uiImgOnline"), card.online(), card.lastOnline());
    findSafe("uiImgLeft").applyTemplate(mPlayerId == ProfileManager::instance().id() ? "tColorGold" : "tColorWhite");
    // With a guild, the name waits for onGuildData.
    if (card.guildId() == 0) {
        setText("uiTxtGuild", "SID_NA");
    }
}

void PlayerContainer::onGuildData(XEvent& event) {
    setPlainText("uiTxtGuild", event.subjectAs<GuildLogo>()->guildName());
}

void PlayerContainer::setBestRank(int rank) {
    if (rank <= 0) {
        return;
    }
    const int badge = badgeOf(rank);
    setImage("uiPlayerBadge", numbered("ui_rank", badge));
    setTooltip("uiPlayerBadge", translate("SID_BADGE_RANK", {translate(numbered("SID_BADGE_RANK", badge))}));
    setVisible("uiPlayerBadge", true);
}

void PlayerContainer::setTextLimited(std::string_view element, std::string_view text, std::size_t limit) {
    // Counted in characters: with limit 14 a name of 14 stays whole, and one of 15 is cut to 14
    // and gets the dots.
    setPlainText(element, std::string(substring(text, 0, limit)) + (characterCount(text) > limit ? "..." : ""));
}

/// The name and the badge take touches, for dragging and tooltips, but a tap on them is one on the row's button.
void PlayerContainer::onTouchAction(const XUITouchAction& action, bool notifyParent) {
    const bool pressOrRelease = action.type == XUITouchAction::PRESS || action.type == XUITouchAction::RELEASE;
    if (pressOrRelease && findSafe("uiPlayer").isDeepChild(action.element)) {
        // Not passed on to the parent, since that way the action could come back to this row.
        findSafe("uiBtPlayer").onTouchAction(action, /*notifyParent=*/false);
    }
    XContainer::onTouchAction(action, notifyParent);
}

} // namespace quellan
