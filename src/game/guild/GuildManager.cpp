#include "game/guild/GuildManager.h"

#include <fmt/core.h>

#include <algorithm>
#include <cstddef>
#include <string>
#include <string_view>
#include <utility>

#include "enums/AttributeType.h"
#include "game/Notices.h"
#include "game/chat/ChatManager.h"
#include "game/manager/VCardManager.h"
#include "game/profile/ProfileManager.h"
#include "game/utils/GoodUtils.h"
#include "support/Bounds.h"
#include "system/UI/XUIManager.h"
#include "system/config/ConfigManager.h"
#include "system/locale/Loca.h"
#include "system/network/CopyKeeper.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

constexpr std::string_view GUILD_ICON = "bt_round_white_guild";

/// Of those who are only in the first list: they have joined or left, and a card names its player's guild.
void renewCardsOfOthers(const std::vector<GuildMember>& members, const std::vector<GuildMember>& known) {
    for (const GuildMember& member : members) {
        if (std::ranges::find(known, member.id, &GuildMember::id) == known.end()) {
            VCardManager::instance().requestPlayerData({member.id}); // Which all avatars follow.
        }
    }
}

const Value& guildSetting(std::string_view key) {
    return ConfigManager::settings()["guild"][key];
}

} // namespace

std::vector<GuildMember> GuildMember::readList(const Value& records) {
    std::vector<GuildMember> members;
    for (const Value& record : records.items()) {
        members.push_back({record["id"].toInt(), GuildRank{record["rank"].toInt()}, record["score"].toNumber(0),
                           record["collected"].toNumber(0)});
    }
    return members;
}

void GuildManager::init(int guildId, GuildRank rank) {
    if (guildId == mGuildId && rank == mRank) {
        return;
    }
    if (std::exchange(mGuildId, guildId) != guildId) {
        forgetGuild();
        initChat();
    }
    mRank = rank;
    CopyKeeper::instance().keep(Copies::GUILD, {this, &GuildManager::updateData});
    CopyKeeper::instance().follow([this] { updateData(); });
    dispatchSimpleXEvent(EVENT_GUILD_UPDATE);
}

void GuildManager::initChat() {
    if (!hasGuild() || !ChatManager::instance().initialized()) {
        return;
    }
    mChatChannel = &ChatManager::instance().getChannel(fmt::format("guild-{}", mGuildId));
    registerXEventListener(mChatChannel, ChatChannel::CHAT_UNREAD_MESSAGE_CHANGE, &GuildManager::onUnreadChange);
    registerXEventListener(mChatChannel, ChatChannel::CHAT_USER_ONLINE, &GuildManager::onMemberPresence);
    registerXEventListener(mChatChannel, ChatChannel::CHAT_USER_OFFLINE, &GuildManager::onMemberPresence);
}

void GuildManager::forgetGuild() {
    mName = NO_GUILD;
    mMotto.clear();
    mMembers.reset();
    VCardManager::instance().releasePlayer(ProfileManager::instance().id()); // The card names the guild.
    kill(mChatChannel);
    onUnreadChange();
}

void GuildManager::onUnreadChange() {
    if (XUIManager* ui = XUIManager::existing()) {
        ui->setVisible("uiGuildChatNotification", mChatChannel && mChatChannel->hasUnreadMessages());
    }
}

void GuildManager::onMemberPresence(ChatUserEvent& event) {
    const bool online = event.type == ChatChannel::CHAT_USER_ONLINE;
    Notices::toast(
        Loca::translate(online ? "SID_SI_GUILD_MEMBER_ONLINE" : "SID_SI_GUILD_MEMBER_OFFLINE", {event.user.name}),
        GUILD_ICON);
}

void GuildManager::applyData(const Value& record) {
    mGuildId = record["id"].toInt();
    mDesc = record["desc"].toText();
    mMotto = record["motto"].toText();
    mEmblem = record["emblem"];
    const auto former = std::exchange(
        mMembers, record["members"].isArray() ? std::optional(GuildMember::readList(record["members"])) : std::nullopt);
    if (former && mMembers) {
        renewCardsOfOthers(*former, *mMembers);
        renewCardsOfOthers(*mMembers, *former);
    }
    mDonations = record["donations"].toInts();
    mLevel = readLevel(record["level"]);
    VCardManager::instance().setGuildData(record);

    if (const std::string name = record["name"].toText(); !name.empty() && name != mName) {
        mName = name;
        dispatchSimpleXEvent(EVENT_JOIN_GUILD);
    }
    dispatchSimpleXEvent(EVENT_GUILD_UPDATE);
}

int GuildManager::freePlaces() const {
    const int cap = guildSetting("guildMemberCap").toInt();
    return mMembers ? cap - static_cast<int>(mMembers->size()) : 0;
}

std::string GuildManager::displayName() const {
    return mName != NO_GUILD ? mName : Loca::translate(hasGuild() ? "SID_NA" : NO_GUILD);
}

double GuildManager::donationsNeeded() const {
    return Utils::polynom(mLevel, guildSetting("guildNumberFactors"));
}

double GuildManager::donationPrice() const {
    return Utils::polynom(mLevel, guildSetting("guildAmountFactors"));
}

std::string GuildManager::occupancyText(std::size_t memberCount) {
    return Loca::translate("SID_X_OF_Y", {static_cast<int>(memberCount), guildSetting("guildMemberCap")});
}

std::string GuildManager::getBonusText(const Value& bonus) {
    const bool onPrice = bonus.has("price");
    const Value& entry = bonus[onPrice ? "price" : "attribute"];
    if (!entry["mod"].isSet()) {
        return Loca::translate("SID_NA");
    }
    std::string text =
        onPrice ? GoodUtils::getName(GoodType{entry["goodType"].toInt()})
                : Loca::translate(fmt::format("SID_ATTRIB_{}", enumName(AttributeType{entry["typeId"].toInt()})));
    if (const double factor = entry["mod"]["factor"].toNumber(0); factor != 0) {
        text += " +" + Loca::percentage(factor * 100);
    }
    if (const double add = entry["mod"]["add"].toNumber(0); add != 0) {
        text += " +" + Loca::number(add);
    }
    return text;
}

} // namespace quellan
