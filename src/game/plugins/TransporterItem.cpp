#include "game/plugins/TransporterItem.h"

#include <string>
#include <string_view>

#include "game/data/TransporterTypes.h"
#include "support/Value.h"
#include "system/locale/Loca.h"

namespace quellan {
namespace {

constexpr double PERCENT = 100;

/// A negative number brings its own sign.
const char* signOf(double change) {
    return change >= 0 ? " +" : " ";
}

std::string describeAmount(TransporterAttributeType attribute, double amount) {
    switch (attribute) {
        case TransporterAttributeType::SPEED:
            return Loca::speed(amount * TransporterTypes::speedFactor());
        case TransporterAttributeType::RELIABILITY:
        case TransporterAttributeType::EFFICIENCY:
            return Loca::percentage(amount * PERCENT);
        default:
            return Loca::number(amount);
    }
}

std::string describe(const TransporterUpgrade& upgrade) {
    const std::string_view name = enumName(upgrade.attribute);
    if (name.empty()) {
        return {};
    }
    std::string line = Loca::translate(std::string("SID_ATTRIB_").append(name));
    if (const double factor = upgrade.mod.factor; factor != 0) {
        line += signOf(factor) + Loca::percentage(factor * PERCENT);
    }
    if (const double add = upgrade.mod.add; add != 0) {
        line += signOf(add) + describeAmount(upgrade.attribute, add);
    }
    return line;
}

} // namespace

TransporterItem::TransporterItem(const Value& entry)
    : Item(entry), mUpgrades(TransporterUpgrade::readList(entry["item"]["upgrades"])) {}

Modifier TransporterItem::modifierOf(TransporterAttributeType attribute) const {
    for (const TransporterUpgrade& upgrade : mUpgrades) {
        if (upgrade.attribute == attribute && upgrade.hasMod) {
            return upgrade.mod;
        }
    }
    return {};
}

std::string TransporterItem::bonusText() const {
    std::string text;
    for (const TransporterUpgrade& upgrade : mUpgrades) {
        text += (text.empty() ? "" : "\n") + describe(upgrade);
    }
    return text.empty() ? Item::bonusText() : text;
}

} // namespace quellan
