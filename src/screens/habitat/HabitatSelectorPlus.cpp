// The lines of the detail panel that tell the owner of a plus account where their bonuses come from.

#include "game/habitat/HabitatBuilding.h"
#include "game/profile/BonusManager.h"
#include "game/profile/ProfileManager.h"
#include "screens/habitat/HabitatSelector.h"
#include "system/UI/XContainer.h"
#include "system/UI/XList.h"
#include "system/locale/Loca.h"

namespace quellan {
namespace {

constexpr std::string_view PLUS_ICON = "icon_veteran_pack_small";
// These two percentages are only put into the text of a line. The bonus itself is not worked out
// from them here.
constexpr double PLUS_RESEARCH_PERCENT = 25;
constexpr double PLUS_MONEY_LIMIT_PERCENT = 100;

} // namespace

// Rebuilds the list from nothing at each call, so it can be called again whenever the building
// changes. Another player's building, an account without plus or any other type of building leaves
// the list empty.
void HabitatSelector::showPlusBoni() {
    XList& list = *findList("uiBonusList");
    list.clearList(/*disposeRows=*/true);
    // The height must start from 0 because addBonusLine adds the height of each new row to it.
    list.setHeight(0);
    const bool plus = mBuilding->isPlayer() && ProfileManager::instance().plusAccout();
    if (plus && id() == BuildingType::RESEARCH) {
        // The fixed share of the plus account comes first, followed by whatever modifiers are in
        // force for the limit and the daily amount.
        addBonusLine(AttributeType::RESEARCH_PER_DAY, Loca::percentage(PLUS_RESEARCH_PERCENT), PLUS_ICON);
        addModifierLines(AttributeType::RESEARCH_LIMIT);
        addModifierLines(AttributeType::RESEARCH_PER_DAY);
    } else if (plus && id() == BuildingType::BANK) {
        addBonusLine(AttributeType::MONEY_LIMIT, Loca::percentage(PLUS_MONEY_LIMIT_PERCENT), PLUS_ICON);
        addModifierLines(AttributeType::MONEY_LIMIT);
    } else if (plus && id() == BuildingType::COM) {
        // There is no fixed line here, so without modifiers the list stays empty even with a plus
        // account.
        addModifierLines(AttributeType::FACTORY_LIMIT);
    }
    // With no line added the height is still 0, and the empty list is hidden.
    list.setVisible(list.height() > 0);
}

void HabitatSelector::addModifierLines(AttributeType attribute) {
    for (const AttributeMod& mod : BonusManager::instance().getAttrib(attribute).dicMod()) {
        // Any other cause gets an empty name, on which addBonusLine hides the image.
        const std::string_view icon = mod.cause == "guild" ? "bt_round_blue_guild" : "";
        if (mod.add != 0) {
            addBonusLine(attribute, Loca::number(mod.add), icon);
        }
        if (mod.factor != 0) {
            addBonusLine(attribute, Loca::percentage(mod.factor * 100), icon);
        }
    }
}

void HabitatSelector::addBonusLine(AttributeType attribute, std::string_view amount, std::string_view icon) {
    constexpr double TALLEST_LIST = 250;
    const auto row = make<XContainer>(this, templateLayout("tBonus"));
    const std::string label = translate(fmt::format("SID_ATTRIB_{}", enumName(attribute)));
    row->setPlainText("uiTxtBonus", fmt::format("{} +{}", label, amount));
    row->setImage("uiImgIcon", icon);
    row->setVisible("uiImgIcon", !icon.empty());

    XList& list = *findList("uiBonusList");
    list.addContainer(row);
    // The list grows with its rows up to the limit. With rows 40 high it stands at 240 after six
    // and at 250 from the seventh on, though further rows are still added.
    list.setHeight(std::min(TALLEST_LIST, list.height() + row->height()));
}

} // namespace quellan
