/*
 * Loads a player's profile from player/details and turns the viewer's taps into calls on the chat,
 * friend and guild managers. requestDetails() asks, showDetails() stores name, colony, guild and
 * rank and redraws, and the buttons then act on those stored values. Promoting and demoting pass
 * the screen as request handler, so their end leads back to requestDetails(). mRankIsCurrent ties
 * this together: it is false from the moment details are asked for until showGuildActions() has
 * drawn the rank buttons from the answer, and changeRank() reloads instead of acting while it is
 * false.
 */
#include "screens/player/PlayerInfo.h"

#include <string_view>

#include "game/chat/ChatManager.h"
#include "game/guild/GuildManager.h"
#include "game/manager/FriendManager.h"
#include "game/manager/TransporterManager.h"
#include "game/manager/VCardManager.h"
#include "game/plugins/InventoryManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/WorldScene.h"
#include "game/world/entities/Colony.h"
#include "game/world/entities/EntityManager.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/ShortInfo.h"
#include "screens/guild/GuildCentral.h"
#include "screens/guild/GuildInfo.h"
#include "screens/player/Avatar.h"
#include "screens/player/PlayerContainer.h"
#include "screens/stats/Ranking.h"
#include "screens/user/Register.h"
#include "support/Numbered.h"
#include "system/UI/XButton.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"

namespace quellan {

void PlayerInfo::setUp() {
    VeskScreen::setUp();
    trackPageView();
    load("PlayerInfo.xml");
    wireActions();
}

// The details are requested only once the layout is there, because showDetails() writes straight
// into its elements.
void PlayerInfo::onLoadComplete() {
    VeskScreen::onLoadComplete();
    find<Avatar>("uiAvatar")->setPlayerId(mPlayerId);
    // The friend list can change while the profile is open. Redrawing the friend buttons is enough
    // then, as their state comes from FriendManager and not from the details.
    registerXEventListener(FriendManager::instance(), FriendManager::EVENT_FRIENDLIST_UPDATE,
                           &PlayerInfo::showFriendActions);
    requestDetails();
}

bool PlayerInfo::isOwn() const {
    return mPlayerId == ProfileManager::instance().id();
}

/// Two players without a guild do not share one.
bool PlayerInfo::isInOwnGuild() const {
    return mGuildId > 0 && mGuildId == GuildManager::instance().guildId();
}

// A requested friendship counts like an existing one, so the viewer is offered removal instead of
// a second invitation.
bool PlayerInfo::isFriendOrAsked() const {
    return FriendManager::instance().isFriend(mPlayerId) || FriendManager::instance().isFriendRequested(mPlayerId);
}

void PlayerInfo::requestDetails() {
    // Cleared before the call, since the stored rank may be outdated from here on. If the answer
    // never comes, the flag stays false and the next tap on a rank button asks again.
    mRankIsCurrent = false;
    call("player/details", {{"id", mPlayerId}}, &PlayerInfo::showDetails, {}, {}, this);
}

void PlayerInfo::showDetails(NetRequest& request) {
    const Value& details = request.data();
    mPlayerName = details["name"].toText();
    mColonyId = details["homeColony"].toInt();
    mGuildId = details["guildId"].toInt();
    // The previous rank is the fallback, so an answer without guildRank leaves it as it was.
    mGuildRank = GuildRank{details["guildRank"].toInt(enumValue(mGuildRank))};
    setPlainText("uiTxtPlayerName", mPlayerName);
    // An answer without this entry leaves both plugin places untouched. With it, an empty slot
    // clears its place through setPlugin().
    if (details.has("equipped")) {
        for (const int index : {0, 1}) {
            setPlugin(index, details["equipped"]["slots"][index]["item"].toInt());
        }
    }
    showGuild();

    // The home colony may be unknown to EntityManager, in which case the button shows SID_NA
    // instead of a name.
    const Colony* home = EntityManager::instance().getColony(mColonyId);
    showFigure("uiBtPoints", Loca::number(details["points"].toNumber(0)), "SID_POINTS");
    showFigure("uiBtRanking", Loca::number(details["rank"].toNumber(0)), "SID_RANKING");
    showFigure("uiBtTransporterWatch", Loca::number(details["transporter"].toNumber(0)), "SID_BTN_WATCH_TRANSPORTER");
    showFigure("uiBtColony", home ? home->name() : "SID_NA", "SID_COLONY");

    setVisible("uiChat", !isOwn());
    setVisible("uiChatIgnore", !isOwn());
    showIgnoreAction();
    showFriendActions();
    showGuildActions();
}

// The index counts from 0 but the elements from 1, so index 0 fills the place numbered 1. Without
// an item the texts are emptied as well as the images hidden, so nothing of an earlier item
// remains.
void PlayerInfo::setPlugin(int index, int itemId) {
    XDisplayObject& place = findSafe(numbered("uiBtPlayerPlugin", index + 1));
    const Item* item = InventoryManager::instance().getItem(itemId);
    place.setImage("uiImgPlugin", item ? item->icon() : "");
    place.setText("uiTxtPluginName", item ? item->name() : "");
    place.setText("uiTxtPluginStats", item ? item->bonusText() : "");
    place.setVisible("uiImgPlugin", item != nullptr);
    place.setVisible("uiImgPluginData", item != nullptr);
}

void PlayerInfo::showGuild() {
    GuildManager& ownGuild = GuildManager::instance();
    // While both ids match, an update of the viewer's guild reloads this profile. showDetails()
    // comes through here with each answer, so a changed guild id also ends the listening.
    if (mGuildId == ownGuild.guildId()) {
        registerXEventListener(ownGuild, GuildManager::EVENT_GUILD_UPDATE, &PlayerInfo::requestDetails);
    } else {
        releaseXEventListener(ownGuild, GuildManager::EVENT_GUILD_UPDATE, &PlayerInfo::requestDetails);
    }
    // This stands until the guild's name arrives. It has to be set before the request, or it would
    // overwrite a name that is delivered at once.
    setText("uiTxtGuildName", mGuildId > 0 ? "SID_NA" : "SID_NO_GUILD");
    VCardManager::instance().getGuildData(
        mGuildId, {this, [this](const Value& guild) { setPlainText("uiTxtGuildName", guild["name"].toText()); }});
    findSafe("uiBtGuild").setData(PlayerContainer::playerLink(mPlayerId));
}

// The value may be finished text, such as a formatted number, or a key such as SID_NA.
void PlayerInfo::showFigure(std::string_view button, std::string_view value, std::string_view label) {
    XDisplayObject& figure = findSafe(button);
    figure.setText("uiTxt", value);
    figure.setText("uiHelpTxt", label);
}

void PlayerInfo::showGuildActions() {
    const GuildManager& ownGuild = GuildManager::instance();
    // A smaller GuildRank stands higher. The comparison is strict, so members of equal rank get no
    // buttons for each other.
    const bool outranks = !isOwn() && isInOwnGuild() && ownGuild.rank() < mGuildRank;
    const bool mayInvite = ownGuild.hasGuild() && ownGuild.isLeader() && ownGuild.freePlaces() > 0;
    // Demoting someone of the lowest rank means expelling, so the same button changes its picture
    // and label to say so.
    const bool lowestRank = mGuildRank == GuildRank::MEMBER;
    setVisible("uiInvite", !isOwn() && mayInvite && !isInOwnGuild());
    setVisible("uiPromote", outranks);
    setVisible("uiDemote", outranks);
    setImage("uiBtDemote", lowestRank ? "bt_round_white_guildfire" : "bt_round_white_guilddegrade");
    findSafe("uiDemote").setText("uiTxtText", lowestRank ? "SID_BTN_FIRE" : "SID_BTN_DEMOTE");
    // Set last, when the buttons show what a tap will do with the stored rank.
    mRankIsCurrent = true;
}

void PlayerInfo::showFriendActions() {
    const bool befriended = isFriendOrAsked();
    setImage("uiBtAddFriend", befriended ? "bt_round_white_unfriend" : "bt_round_white_friend");
    setTooltip("uiBtAddFriend", befriended ? "SID_TT_REMOVE_FROM_FRIENDLIST" : "SID_TT_ADD_TO_FRIENDLIST");
    findSafe("uiFriend").setText("uiTxtText", befriended ? "SID_BTN_REMOVE_FRIEND" : "SID_BTN_ADD_FRIEND");
    // For another player exactly one of the two is visible; on the viewer's own profile neither
    // is.
    setVisible("uiFriend", !isOwn() && !befriended);
    setVisible("uiUnfriend", !isOwn() && befriended);
}

// The state is read from ChatManager at each call and not stored here, so toggleIgnore() only has
// to call this after its change.
void PlayerInfo::showIgnoreAction() {
    const bool ignored = ChatManager::instance().isIgnored(mPlayerId);
    setImage("uiBtChatIgnore", ignored ? "ui_chat_button_test" : "ui_chat_ban_button");
    findSafe("uiChatIgnore")
        .setText("uiTxtText", ignored ? "SID_BTN_CHAT_UNIGNORE_PLAYER" : "SID_BTN_CHAT_IGNORE_PLAYER");
}

void PlayerInfo::wireActions() {
    for (const std::string_view button : {"uiBtPoints", "uiBtRanking"}) {
        onClick(button, [] { Root::addScreen(make<Ranking>()); });
    }
    // The colony id is read at the tap, not when the button is wired. At wiring time it is still
    // UNKNOWN, because the details have not been requested yet.
    onClick("uiBtColony", [this] { WorldScene::get().setCameraTarget(mColonyId); });
    onClick("uiBtHabitat", [this] { gameModes().showHabitat(mPlayerId); });
    onClick("uiBtTransporterWatch", [this] { TransporterManager::instance().createView(mPlayerId); });
    onClick("uiBtChat", [this] {
        ChatManager::instance().createPrivateChat(ProfileManager::instance().id(), mPlayerId);
        closeScreens(); // They lie over the chat, and some dim and block it.
    });
    onClick("uiBtChatIgnore", &PlayerInfo::toggleIgnore);
    onClick("uiBtAddFriend", &PlayerInfo::addFriend);
    onClick("uiBtRemoveFriend", &PlayerInfo::removeFriend);
    onClick("uiBtPromote", &PlayerInfo::promote);
    onClick("uiBtDemote", &PlayerInfo::demote);
    onClick("uiBtInvite", &PlayerInfo::invite);
    onClick("uiBtGuild", &PlayerInfo::openGuild);
}

void PlayerInfo::toggleIgnore() {
    ChatManager& chat = ChatManager::instance();
    if (chat.isIgnored(mPlayerId)) {
        chat.unignorePlayer(mPlayerId);
    } else {
        chat.ignorePlayer(mPlayerId);
    }
    showIgnoreAction();
}

// The registration check comes last, so it is reached only when an invitation would really be
// sent.
void PlayerInfo::addFriend(XButton& button) {
    FriendManager& friends = FriendManager::instance();
    if (friends.isFriendBlocked(mPlayerId)) {
        ShortInfo::info("SID_SI_FRIENDSHIP_BLOCKED", "bt_round_white_unfriend");
    } else if (!isFriendOrAsked() && Register::checkRegistration()) {
        friends.invitePlayer(mPlayerId, &button);
    }
}

void PlayerInfo::removeFriend(XButton& button) {
    if (isFriendOrAsked()) {
        FriendManager::instance().removePlayer(mPlayerId, &button);
    }
}

// Promoting a deputy hands over the guild, so that is the rank asked about. The screen goes along
// as request handler, which locks the buttons at the start and reloads the details at the end.
void PlayerInfo::promote() {
    const Callback<> send{this, [this] { GuildManager::instance().promote(mPlayerId, this); }};
    changeRank(send, GuildRank::DEPUTY, "SID_BTN_PROMOTE", "SID_PROMOTE_TO_MASTER", "bt_round_white_guildupgrade");
}

// For a plain member this same call expels, hence the question about kicking.
void PlayerInfo::demote() {
    const Callback<> send{this, [this] { GuildManager::instance().demote(mPlayerId, this); }};
    changeRank(send, GuildRank::MEMBER, "SID_BTN_DEMOTE", "SID_KICK_FROM_GUILD", "bt_round_white_guildfire");
}

// With a current rank, promote() on a DEPUTY opens the question and sends only after it is
// confirmed, while on a MEMBER it sends at once. Without a current rank the tap only reloads, as
// it is unclear which case applies.
void PlayerInfo::changeRank(const Callback<>& send, GuildRank askedFrom, std::string_view title,
                            std::string_view question, std::string_view icon) {
    if (!mRankIsCurrent) {
        requestDetails(); // They have failed to load.
    } else if (mGuildRank == askedFrom) {
        addChild(PopUp::createOkPopUp(title, translate(question, {mPlayerName}), PopUp::whenConfirmed(send), icon));
    } else {
        send();
    }
}

/// The rank decides whether a tap hands over the guild or expels, so both buttons wait while it is in doubt.
void PlayerInfo::onRequestStart(NetRequest& request) {
    // Reading the details locks the buttons too, since that request also has this screen as its
    // handler and is about to replace the rank.
    findButton("uiBtPromote")->lockFor(request);
    findButton("uiBtDemote")->lockFor(request);
}

void PlayerInfo::onRequestFinished(NetRequest& request) {
    // The details request ends here as well. Without this test each answer would set off the next
    // request, without end. Success is not asked about, so a failed change reloads too.
    if (!request.kind().reads) {
        requestDetails();
    }
}

// The stored guild id decides: -1 means that no details have arrived and gives a notice, while 0
// or the id of another guild lets the invitation go out.
void PlayerInfo::invite(XButton& button) {
    if (isInOwnGuild()) {
        ShortInfo::info("SID_SI_PLAYER_ALREADY_IN_GUILD", "bt_round_white_guild");
    } else if (mGuildId == UNKNOWN) {
        ShortInfo::info("SID_SI_DATA_NOT_AVAILABLE", "bt_round_white_guild");
    } else {
        GuildManager::instance().invitePlayer(mPlayerId, &button);
    }
}

void PlayerInfo::openGuild() {
    // Covers both a player without a guild and details that have not arrived.
    if (mGuildId <= 0) {
        return;
    }
    // The test is for the viewer, not for the viewer's guild, so the profile of a guild mate opens
    // GuildInfo.
    if (isOwn()) {
        Root::addScreen(make<GuildCentral>());
    } else {
        Root::addScreen(make<GuildInfo>(mGuildId));
    }
}

} // namespace quellan
