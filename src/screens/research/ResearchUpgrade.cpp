/*
 * Describes what an upgrade or a price bonus brings and shows it on the tech's marker.
 * updateDisplay first fills in the value by the kind of tech, then the parts common to both, and
 * places the plus sign last because that depends on the value's final text.
 */
#include "screens/research/ResearchUpgrade.h"

#include <fmt/core.h>

#include <string>
#include <string_view>

#include "game/data/TransporterTypes.h"
#include "game/research/Tech.h"
#include "game/utils/GoodUtils.h"
#include "system/UI/XText.h"
#include "system/locale/Loca.h"

namespace quellan {
namespace {

std::string_view smallIcon(TransporterAttributeType attribute) {
    switch (attribute) {
        case TransporterAttributeType::SPEED:
            return "bt_round_speed";
        case TransporterAttributeType::CAPACITY:
            return "bt_round_weight";
        case TransporterAttributeType::RELIABILITY:
            return "bt_round_reliability";
        default:
            return "bt_round_efficiency";
    }
}

// Speed is scaled by the game's speed factor and capacity is a plain number. Other attributes are
// fractions, so an add of 0.05 is shown as 5 percent.
std::string addedText(TransporterAttributeType attribute, double add) {
    switch (attribute) {
        case TransporterAttributeType::SPEED:
            return Loca::speed(add * TransporterTypes::speedFactor());
        case TransporterAttributeType::CAPACITY:
            return Value(add).toText();
        default:
            return Loca::percentage(100 * add);
    }
}

// Parts that are zero are left out. A capacity add of 2 with a factor of 0.1 gives the 2 and 10
// percent with a plus between them, and a lone part stands without it. With both at zero the text
// is empty, which makes placePlus hide its sign.
std::string gainText(const TransporterUpgrade& upgrade) {
    const Modifier& mod = upgrade.mod;
    const std::string added = mod.add != 0 ? addedText(upgrade.attribute, mod.add) : "";
    const std::string factor = mod.factor != 0 ? Loca::percentage(100 * mod.factor) : "";
    return added + (added.empty() || factor.empty() ? "" : " + ") + factor;
}

} // namespace

void ResearchUpgrade::setUp() {
    ResearchInfo::setUp();
    load("ResearchUpgrade.xml");
}

void ResearchUpgrade::updateDisplay() {
    if (const TransporterUpgrade* upgrade = mTech->upgrade()) {
        showUpgrade(*upgrade);
    } else if (mTech->type() == Tech::TYPE_BONUS) {
        showBonus();
    }
    setVisible("uiGoodBonus", mTech->type() == Tech::TYPE_BONUS);
    setImage("uiImgUpgrade", mTech->icon());
    setText("uiTxtName", mTech->techName());
    ResearchInfo::updateDisplay();
    placePlus();
}

void ResearchUpgrade::showUpgrade(const TransporterUpgrade& upgrade) {
    setImage("uiImgMiniUpgrade", smallIcon(upgrade.attribute));
    // The text id is built from the attribute's enum name, so a renamed or added attribute needs a
    // text under the matching id.
    setText("uiTxtAttrib", fmt::format("SID_{}", enumName(upgrade.attribute)));
    setText("uiTxtValue", gainText(upgrade));
}

void ResearchUpgrade::placePlus() {
    XText* value = findText("uiTxtValue");
    // The text has just changed, so its vertices are renewed before its width is read.
    value->updateVertices();
    setVisible("uiTxtPlus", mTech->upgrade() && !value->text().empty());
    // The margins count from the right: a value with margin 10 and width 40 puts the plus at 50,
    // just left of the text.
    findSafe("uiTxtPlus").setMarginRight(value->marginRight() + value->getTextWidth());
}

// The plus is part of the text here. placePlus hides the separate one, as a bonus has no upgrade.
void ResearchUpgrade::showBonus() {
    const Tech::Bonus bonus = mTech->bonus();
    setImage("uiImgMiniUpgrade", "bt_round_mdollar");
    setText("uiTxtAttrib", GoodUtils::getName(bonus.goodType));
    setText("uiTxtValue", "+" + Loca::percentage(100 * bonus.factor));
}

} // namespace quellan
