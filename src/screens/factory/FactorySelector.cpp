#include "screens/factory/FactorySelector.h"

#include <optional>
#include <string>
#include <string_view>

#include "game/guild/GuildManager.h"
#include "game/world/entities/Factory.h"
#include "screens/Root.h"
#include "screens/TextFitting.h"
#include "screens/factory/FactoryBuild.h"
#include "screens/factory/FactoryInvest.h"
#include "screens/guild/GuildLogo.h"
#include "screens/location/EconomyDisplay.h"
#include "screens/location/Growth.h"
#include "support/Numbered.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr double BUTTON_GAP = 16;
constexpr std::string_view CLOCK_FORMAT = "HH:MM:SS";

std::string describe(const WaitBreakdown& wait) {
    return Loca::translate(
        "SID_TT_LOAD_TIME",
        {Loca::time(wait.result, CLOCK_FORMAT), Loca::time(wait.base, CLOCK_FORMAT),
         signedNumber(wait.workload - wait.base), signedNumber(wait.invest - wait.workload),
         signedNumber(wait.investGuild - wait.invest), signedNumber(wait.fillLevel - wait.investGuild),
         signedNumber(wait.majority - wait.fillLevel)});
}

} // namespace

Location* FactorySelector::location() const {
    return factory();
}

Factory* FactorySelector::factory() const {
    return as<Factory>(entity());
}

void FactorySelector::setUp() {
    LocationSelector::setUp();
    load("FactorySelector.xml");
    onClick("uiBtInvest", &FactorySelector::openInvestment);
}

void FactorySelector::onDataUpdate() {
    if (const Factory* shown = factory()) {
        XDisplayObject& nameBlock = findSafe("uiNameBlock");
        nameBlock.setText("uiTxtType", typeAndLevel(*shown));
        nameBlock.setText("uiTxtName", shown->name());
        setText("uiTxtInvest", shown->level() == 0 ? "SID_BUILD" : "SID_BUY_INTO");
        showLoadTime();
        showGuilds();
        showGrowth();
    }
    LocationSelector::onDataUpdate();

    // The two buttons share a line.
    const XDisplayObject& connect = findSafe("uiBtConnect");
    findSafe("uiBtInvest").setMarginLeft(connect.visible() ? connect.width() + BUTTON_GAP : 0);
}

void FactorySelector::showLoadTime() {
    const std::optional<WaitBreakdown>& breakdown = factory()->waitData();
    setText("uiTxtTimer", Loca::time(breakdown ? breakdown->result : factory()->waitTime(), CLOCK_FORMAT));
    setTooltip("uiTxtTimer", breakdown ? describe(*breakdown) : "");
}

void FactorySelector::showGuilds() {
    const int leader = factory()->guildId();
    const int own = GuildManager::instance().guildId();
    setVisible("uiOwnGuild", own > 0 && own != leader);
    setText("uiTxtOwnGuildPercent", Loca::percentage(100 * factory()->myGuildShare()));
    setText("uiTxtLeadingGuildPercent", Loca::percentage(100 * factory()->leadingGuildShare()));
    auto* logo = find<GuildLogo>("uiIconGuild");
    registerXEventListener(logo, GuildLogo::DATA_EVENT, &FactorySelector::showLeader);
    logo->setGuildId(leader);
    setVisible("uiGuildText", logo->visible());
}

void FactorySelector::showLeader() {
    setVisible("uiGuildText", true);
    showShortened(*this, "uiTxtLeadingGuildName", find<GuildLogo>("uiIconGuild")->guildName());
}

void FactorySelector::showGrowth() {
    const Growth growth(*factory(), "factory");
    XDisplayObject& block = findSafe("uiGrowth");
    block.setVisible(factory()->level() > 0);
    setVisible("uiTxtBuildingSite", factory()->level() == 0);
    showProgress(block, Utils::fSat(growth.progress()));
    block.setText("uiTxtGrowthProgress", growth.text());
    block.setText("uiTxtGrowthCurrent", Loca::number(growth.start));
    block.setText("uiTxtGrowthNext", Loca::number(growth.end));
    block.setText("uiTxtLevel", levelText(factory()->level()));
}

void FactorySelector::highlightGood(GoodType good) {
    for (int number = 1; number <= GOOD_SLOTS; ++number) {
        for (const std::string_view name : {"uiBtGoodIn", "uiBtOutput"}) {
            XDisplayObject& button = findSafe(numbered(name, number));
            button.setVisible("uiSelection", good != NO_GOOD && button.data().toInt() == enumValue(good));
        }
    }
}

void FactorySelector::openInvestment() {
    close();
    if (factory()->level() > 0) {
        Root::addScreen(make<FactoryInvest>(factory()));
    } else {
        Root::addScreen(make<FactoryBuild>(factory()));
    }
}

} // namespace quellan
