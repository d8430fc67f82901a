// The requests of the guild model, and what their answers bring about.

#include <string_view>

#include "game/Notices.h"
#include "game/guild/GuildManager.h"
#include "game/profile/ProfileManager.h"
#include "system/network/NetRequest.h"

namespace quellan {
namespace {

constexpr std::string_view ADD_ICON = "bt_round_white_guildadd";

} // namespace

void GuildManager::updateData() {
    if (hasGuild()) {
        call("guild/find", {{"id", mGuildId}}, &GuildManager::onRecord);
    }
}

void GuildManager::onRecord(NetRequest& request) {
    if (hasGuild() && request.data()["id"].toInt() == mGuildId) {
        applyData(request.data());
    }
}

void GuildManager::donate(IRequestHandler* handler) {
    call("guild/donate", Value::object(), &GuildManager::onRecord, Notices::failureToast(), {}, handler);
}

void GuildManager::leave() {
    call("guild/leave", Value::object(), &GuildManager::onLeft, Notices::failureToast());
}

void GuildManager::onLeft() {
    mGuildId = 0;
    mRank = NO_RANK;
    forgetGuild();
    dispatchSimpleXEvent(EVENT_LEAVE_GUILD);
}

void GuildManager::promote(int playerId, IRequestHandler* handler) {
    const auto onPromoted = [this](NetRequest& request) {
        Notices::toast("SID_SI_PROMOTE_PLAYER", "bt_round_white_guildupgrade");
        onRecord(request);
    };
    call("guild/promote", {{"playerId", playerId}}, onPromoted, Notices::failureToast(), {}, handler);
}

void GuildManager::demote(int playerId, IRequestHandler* handler) {
    const auto onDemoted = [this](NetRequest& request) {
        Notices::toast("SID_SI_DEMOTE_PLAYER", "bt_round_white_guilddegrade");
        onRecord(request);
    };
    call("guild/demote", {{"playerId", playerId}}, onDemoted, Notices::failureToast(), {}, handler);
}

void GuildManager::invitePlayer(int playerId, IRequestHandler* handler) {
    const auto onInvited = [] { Notices::toast("SID_SI_PLAYER_REQUESTED", ADD_ICON); };
    call("guild/invite", {{"playerId", playerId}}, onInvited, Notices::failureToast(), {}, handler);
}

void GuildManager::acceptInvitation(int guildId, IRequestHandler* handler) {
    const auto onJoined = [this, guildId] {
        Notices::toast("SID_SI_INVIATE_ACCEPTED", ADD_ICON);
        init(guildId, GuildRank::MEMBER);
    };
    call("guild/invite/accept", {{"guildId", guildId}}, onJoined, Notices::failureToast(), {}, handler);
}

void GuildManager::apply(int guildId, IRequestHandler* handler) {
    const auto onApplied = [] { Notices::toast("SID_SI_PLAYER_GUILD_REQUESTED", ADD_ICON); };
    call("guild/apply", {{"guildId", guildId}, {"id", ProfileManager::instance().id()}}, onApplied,
         Notices::failureToast(), {}, handler);
}

void GuildManager::acceptPlayer(int playerId, const RequestCallback& onAnswer, IRequestHandler* handler) {
    const auto onAccepted = [onAnswer](NetRequest& request) {
        Notices::toast("SID_SI_PLAYER_GUILD_REQUEST_ACCEPTED", ADD_ICON);
        onAnswer(request);
    };
    call("guild/confirm", {{"playerId", playerId}}, onAccepted, Notices::failureToast(onAnswer), {}, handler);
}

void GuildManager::saveMOTD(std::string_view motto) {
    call("guild/edit", {{"name", mName}, {"desc", mDesc}, {"motto", motto}, {"emblem", mEmblem}},
         &GuildManager::onRecord, Notices::failureToast());
}

} // namespace quellan
