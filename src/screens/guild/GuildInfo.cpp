/*
 * Shows what is known of one guild, chosen by id, and sends an application to it. The logo gets
 * its emblem through setGuildId(), apart from the guild/find request, whose answer fills the texts
 * and the member list in onGuild().
 */
#include "screens/guild/GuildInfo.h"

#include <string_view>

#include "game/guild/GuildManager.h"
#include "screens/ShortInfo.h"
#include "screens/TextFitting.h"
#include "screens/guild/GuildLogo.h"
#include "screens/guild/container/GuildPlayerRankingContainer.h"
#include "screens/user/Register.h"
#include "system/UI/XButton.h"
#include "system/UI/XList.h"
#include "system/locale/Loca.h"
#include "system/network/NetRequest.h"

namespace quellan {

namespace {

constexpr std::string_view GUILD_ICON = "bt_round_white_guild";

} // namespace

void GuildInfo::setUp() {
    VeskScreen::setUp();
    trackPageView();
    load("GuildInfo.xml");
    onClick("uiBtApply", &GuildInfo::apply);
}

void GuildInfo::onLoadComplete() {
    VeskScreen::onLoadComplete();
    find<GuildLogo>("uiImgGuildLogo")->setGuildId(mGuildId);
    call("guild/find", {{"id", mGuildId}}, &GuildInfo::onGuild);
}

void GuildInfo::onGuild(NetRequest& request) {
    const Value& guild = request.data();
    showShortened(*this, "uiTxtGuildName", guild["name"].toText());
    showShortened(*this, "uiTxtDesc", guild["desc"].toText());
    setText("uiTxtMembers", GuildManager::occupancyText(guild["members"].size()));
    setText("uiTxtScore", Loca::number(guild["points"].toNumber(0)));

    XList* list = findList("uiList");
    for (const Value& member : guild["members"].items()) {
        list->addContainer(make<GuildPlayerRankingContainer>(this))->setContainerData(member);
    }
    // Sorted once, after the last row is in, by the key that the rows build from rank and points.
    list->sort();
}

// The order of the tests matters: a member of this guild also has a guild, so the narrower case
// must come first to get its own message. A player without a guild must pass the registration
// check before the application goes out.
void GuildInfo::apply(XButton& button) {
    GuildManager& own = GuildManager::instance();
    if (own.guildId() == mGuildId) {
        ShortInfo::info("SID_SI_ALREADY_MEMBER_OF_THIS_GUILD", GUILD_ICON);
    } else if (own.hasGuild()) {
        ShortInfo::info("SID_SI_ALREADY_MEMBER_OF_GUILD", GUILD_ICON);
    } else if (Register::checkRegistration()) {
        own.apply(mGuildId, &button);
    }
}

} // namespace quellan
