#include "screens/guild/GuildCentral.h"

#include <algorithm>
#include <iterator>
#include <span>
#include <string_view>

#include "game/guild/GuildManager.h"
#include "game/profile/ProfileManager.h"
#include "screens/PopUp.h"
#include "screens/Root.h"
#include "screens/ShortInfo.h"
#include "screens/TextFitting.h"
#include "screens/guild/GuildCreate.h"
#include "screens/guild/GuildLogo.h"
#include "screens/guild/container/GuildPlayerRankingContainer.h"
#include "system/UI/XButton.h"
#include "system/UI/XList.h"
#include "system/UI/XTextInput.h"
#include "system/config/ConfigManager.h"
#include "system/locale/Loca.h"
#include "system/network/CopyKeeper.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr std::string_view PLAYER_ROW = "tPlayerGuildContainer";
constexpr double NEWEST_BONUS_ALPHA = 0.75;
constexpr double OLDER_BONUS_ALPHA = 0.2;

GuildManager& guild() {
    return GuildManager::instance();
}

bool hasDonated() {
    return std::ranges::count(guild().donations(), ProfileManager::instance().id()) > 0;
}

} // namespace

void GuildCentral::setUp() {
    VeskScreen::setUp();
    trackPageView();
    block();
    guild().updateData();
    load("GuildCentral.xml");
    onClick("uiBtPay", &GuildCentral::donate);
    onClick("uiBtLeave", &GuildCentral::askToLeave);
    onClick("uiBtSave", [this] { guild().saveMOTD(findInput("uiTxtMOTDText")->enteredText()); });
    onClick("uiBtModify", [] { Root::addScreen(make<GuildCreate>()); });
}

void GuildCentral::onLoadComplete() {
    VeskScreen::onLoadComplete();
    if (smartPhone()) {
        superSizeScreen();
    }
    for (const EventType change : {GuildManager::EVENT_LEAVE_GUILD, GuildManager::EVENT_GUILD_UPDATE}) {
        registerXEventListener(guild(), change, &GuildCentral::refresh);
    }
    find<GuildLogo>("uiGuildLogo")->setGuildId(guild().guildId());
    refresh();
}

void GuildCentral::refresh() {
    if (!guild().hasGuild()) {
        return close(); // The player has left, or has been dismissed.
    }
    // An edit sends the whole record back, so before that has arrived it would wipe the guild's name and emblem.
    const bool recordKnown = !guild().members().empty();
    setEnabled("uiBtSave", recordKnown);
    setEnabled("uiBtModify", recordKnown);
    setVisible("uiBtSave", guild().isLeader());
    setEnabled("uiTxtMOTDText", guild().isLeader());
    showMotto();
    XDisplayObject& header = findSafe("uiGuildHeader");
    showShortened(header, "uiTxtName", guild().displayName());
    showShortened(header, "uiTxtDesc", guild().desc());
    showLevel();
    showMembers();
    showBonuses();
    showDonors();
}

void GuildCentral::showMotto() {
    const bool edited = findInput("uiTxtMOTDText")->enteredText() != mMotto;
    mMotto = guild().motto();
    if (!edited || !guild().isLeader()) {
        setPlainText("uiTxtMOTDText", mMotto);
    }
}

void GuildCentral::showLevel() {
    const int donations = static_cast<int>(guild().donations().size());
    const double needed = guild().donationsNeeded();
    setText("uiTxtCurrentLevel", Loca::number(guild().level()));
    setText("uiTxtNextLevel", Loca::number(guild().level() + 1));
    setText("uiTxtDonate", translate("SID_DONATIONS", {donations, needed}));
    findSafe("uiImgProgress").setRelativeWidth(needed > 0 ? Utils::fSat(donations / needed) : 0);
    findButton("uiBtPay")->setText(Loca::currency(guild().donationPrice()));
}

void GuildCentral::showMembers() {
    findSafe("uiRankingBlock")
        .setText("uiTxtLabel",
                 translate("SID_PLAYER_RANKING") + " " + GuildManager::occupancyText(guild().members().size()));
    XList* list = findList("uiList");
    list->clearList(true);
    for (const GuildMember& member : guild().members()) {
        list->addContainer(make<GuildPlayerRankingContainer>(this, PLAYER_ROW))->setContainerData(member.record());
    }
    list->sort();
}

void GuildCentral::showBonuses() {
    XList* list = findList("uiListBoni");
    list->clearList(true);
    const std::span<const Value> bonuses = ConfigManager::data("guilds").items();
    for (int level = 1; level < std::ssize(bonuses); ++level) {
        XContainer* row = list->addContainer(make<XContainer>(this, templateLayout("tGuildBonus")));
        row->setText("uiTxtBonus",
                     translate("SID_GUILD_BONUS_VALUE", {level, GuildManager::getBonusText(bonuses[level])}));
        row->setVisible("uiImgBar", level <= guild().level());
        row->setAlpha("uiImgBar", level == guild().level() ? NEWEST_BONUS_ALPHA : OLDER_BONUS_ALPHA);
    }
}

void GuildCentral::showDonors() {
    XList* list = findList("uiListDonator");
    list->clearList(true);
    for (const int playerId : guild().donations()) {
        list->addContainer(make<PlayerContainer>(this, templateLayout(PLAYER_ROW)))->setPlayerId(playerId);
    }
    setVisible("uiTxtNoDonors", guild().donations().empty());
}

void GuildCentral::donate(XButton& button) {
    if (hasDonated()) {
        ShortInfo::info("SID_SI_ALREADY_DONATED_FOR_GUILD_LEVEL");
        return;
    }
    // Another member may have completed the level unheard, and the next one costs more than the player has agreed to.
    // Or an earlier tap is on its way.
    button.setEnabled(false);
    const auto pay = [&button, agreed = guild().donationPrice()] {
        button.setEnabled(true);
        if (guild().donationPrice() == agreed && !hasDonated()) {
            guild().donate(&button);
        }
    };
    CopyKeeper::instance().whenSettled(Copies::GUILD, {&button, pay});
}

void GuildCentral::askToLeave() {
    Root::addScreen(PopUp::createOkPopUp("SID_LEAVE_GUILD_LABEL", "SID_LEAVE_GUILD_MESSAGE",
                                         PopUp::whenConfirmed({&guild(), &GuildManager::leave}),
                                         "bt_round_white_guild"));
}

} // namespace quellan
