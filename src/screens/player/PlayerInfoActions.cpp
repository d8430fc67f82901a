/*
 * Carries out the taps on a player's profile, through the managers or by opening another screen,
 * using the guild, rank and colony stored in the profile. Rank changes take a longer way than the
 * rest: they may ask first, they block the rank actions while they run, and their end loads the
 * details anew. Friend and guild actions test the state again at the tap before they call a
 * manager.
 */
#include "game/chat/ChatManager.h"
#include "game/guild/GuildManager.h"
#include "game/manager/FriendManager.h"
#include "game/manager/TransporterManager.h"
#include "game/profile/ProfileManager.h"
#include "game/world/WorldScene.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/ShortInfo.h"
#include "screens/guild/GuildCentral.h"
#include "screens/guild/GuildInfo.h"
#include "screens/player/PlayerInfo.h"
#include "screens/stats/Ranking.h"
#include "screens/user/Register.h"
#include "system/network/NetRequest.h"

namespace quellan {

void PlayerInfo::wireActions() {
    for (const std::string_view button : {"uiBtPoints", "uiBtRanking"}) {
        onClick(button, [] { Root::addScreen(make<Ranking>()); });
    }
    // Colony and player ids are read when the button is tapped, so the handlers can be wired
    // before the colony is known.
    onClick("uiBtColony", [this] { WorldScene::get().setCameraTarget(mColonyId); });
    onClick("uiBtHabitat", [this] { gameModes().showHabitat(mPlayerId); });
    onClick("uiBtTransporterWatch", [this] { TransporterManager::instance().createView(mPlayerId); });
    onClick("uiBtChat",
            [this] { ChatManager::instance().createPrivateChat(ProfileManager::instance().id(), mPlayerId); });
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
    // Redrawn after the change, because the button takes its look from ChatManager.
    showIgnoreAction();
}

void PlayerInfo::addFriend() {
    FriendManager& friends = FriendManager::instance();
    // A block is reported before anything else; otherwise a player already asked is skipped
    // without a registration check.
    if (friends.isFriendBlocked(mPlayerId)) {
        ShortInfo::info("SID_SI_FRIENDSHIP_BLOCKED", "bt_round_white_unfriend");
    } else if (!isFriendOrAsked() && Register::checkRegistration()) {
        friends.invitePlayer(mPlayerId);
    }
}

void PlayerInfo::removeFriend() {
    if (isFriendOrAsked()) {
        FriendManager::instance().removePlayer(mPlayerId);
    }
}

void PlayerInfo::promote() {
    const Callback<> send{this, [this] { GuildManager::instance().promote(mPlayerId, this); }};
    // From this rank the step up gives the guild away, so it needs a confirmation. Other ranks are
    // promoted at once.
    if (mGuildRank == GuildRank::DEPUTY) {
        addChild(PopUp::createOkPopUp("SID_BTN_PROMOTE", translate("SID_PROMOTE_TO_MASTER", {mPlayerName}),
                                      PopUp::whenConfirmed(send), "bt_round_white_guildupgrade"));
    } else {
        send();
    }
}

void PlayerInfo::demote() {
    const Callback<> send{this, [this] { GuildManager::instance().demote(mPlayerId, this); }};
    // A member has no lower rank to go to and would leave the guild, so the popup asks about that.
    if (mGuildRank == GuildRank::MEMBER) {
        addChild(PopUp::createOkPopUp("SID_BTN_DEMOTE", translate("SID_KICK_FROM_GUILD", {mPlayerName}),
                                      PopUp::whenConfirmed(send), "bt_round_white_guildfire"));
    } else {
        send();
    }
}

void PlayerInfo::onRequestStart(NetRequest&) {
    mChangingRank = true;
    enableRankActions(false);
    // An answer to a question asked before the change could still carry the old rank and bring it
    // back to the screen.
    kill(mDetailsRequest);
}

// Also after a failure, which may only be an answer that was lost.
void PlayerInfo::onRequestFinished(NetRequest&) {
    // The change counts as over before the details are asked for again.
    mChangingRank = false;
    requestDetails();
}

void PlayerInfo::invite() {
    if (isInOwnGuild()) {
        // Order matters little to the result but each case has its own notice: own guild, then
        // unknown guild. An id of 0, no guild, passes both tests and is invited.
        ShortInfo::info("SID_SI_PLAYER_ALREADY_IN_GUILD", "bt_round_white_guild");
    } else if (mGuildId == UNKNOWN) {
        ShortInfo::info("SID_SI_DATA_NOT_AVAILABLE", "bt_round_white_guild");
    } else {
        GuildManager::instance().invitePlayer(mPlayerId);
    }
}

void PlayerInfo::openGuild() {
    // Neither an unknown guild nor a missing one has a screen to open.
    if (mGuildId <= 0) {
        return;
    }
    if (isOwn()) {
        Root::addScreen(make<GuildCentral>());
    } else {
        Root::addScreen(make<GuildInfo>(mGuildId));
    }
}

} // namespace quellan
