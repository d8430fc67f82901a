/*
 * Turns the state of locations and transporters into texts, bars and colours on elements that the
 * holder provides by name. Nothing is kept here between calls: each function reads the model and
 * writes to the holder. An unknown quantity travels as a value that is no number, which the bars
 * ignore, so fillOf() can be passed straight to showStock().
 */
#include "screens/location/EconomyDisplay.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <utility>

#include "game/data/TransporterTypes.h"
#include "game/plugins/InventoryManager.h"
#include "game/plugins/TransporterItem.h"
#include "game/utils/GoodUtils.h"
#include "game/world/entities/Factory.h"
#include "game/world/entities/Transporter.h"
#include "support/Numbered.h"
#include "system/UI/XDisplayObject.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {

namespace {

constexpr double HALF_FULL = 0.5;
constexpr std::uint32_t MARK_ON = 0xFFFFFF;
constexpr std::uint32_t MARK_OFF = 0x6E5D53;

// Attributes other than speed and capacity are shares, so 0.25 is shown as 25 percent.
std::string attributeText(TransporterAttributeType attribute, double value) {
    switch (attribute) {
        case TransporterAttributeType::SPEED:
            return Loca::speed(value * TransporterTypes::speedFactor());
        case TransporterAttributeType::CAPACITY:
            return Loca::amount(value);
        default:
            return Loca::percentage(value * 100);
    }
}

} // namespace

void showGood(XDisplayObject& holder, GoodType good, std::string_view frame, std::string_view icon) {
    holder.setImage(icon, GoodUtils::getIcon(good));
    holder.findSafe(frame).setGreen(GoodUtils::getGoodColor(good));
}

void showProgress(XDisplayObject& holder, double fraction) {
    if (std::isfinite(fraction)) {
        holder.findSafe("uiImgProgress").setRelativeWidth(fraction);
    }
}

// Returns early for an unknown fill, so that colour and alert stay as they are along with the bar.
// At exactly 0.5 the bar is not yet green, but the alert is already hidden.
void showStock(XDisplayObject& holder, double fill, bool hopeful) {
    if (!std::isfinite(fill)) {
        return;
    }
    showProgress(holder, fill);
    holder.findSafe("uiImgProgress")
        .applyTemplate(fill > HALF_FULL ? "tColorGreen"
                       : hopeful        ? "tColorYellow"
                                        : "tColorRed");
    holder.setVisible("uiImgAlert", fill < HALF_FULL);
}

// The cast keeps the division from being one of integers: 30 of 40 gives 0.75, not 0. A capacity
// of zero gives no number instead of a division by zero.
double fillOf(const Location& location, GoodType good) {
    return location.capacity() > 0 ? static_cast<double>(location.getStorageValue(good)) / location.capacity()
                                   : NOT_A_NUMBER;
}

void showCheckMark(XDisplayObject& mark, bool selected) {
    mark.setBlue(selected ? MARK_ON : MARK_OFF);
}

// Looks only at the transporter's first slot, which has to exist, even if it holds no plugin.
bool showPluginColors(XDisplayObject& holder, const Transporter& transporter) {
    using enum TransporterAttributeType;
    constexpr std::pair<TransporterAttributeType, std::string_view> ELEMENTS[] = {
        {SPEED, "uiSpeed"}, {CAPACITY, "uiCapacity"}, {RELIABILITY, "uiReliability"}, {EFFICIENCY, "uiEfficiency"}};

    const auto* plugin =
        dynamic_cast<const TransporterItem*>(InventoryManager::instance().getItem(transporter.slots().front()));
    bool any = false;
    for (const auto& [attribute, element] : ELEMENTS) {
        const bool improved =
            plugin && std::ranges::count(plugin->upgrades(), attribute, &TransporterUpgrade::attribute) > 0;
        // Attributes that are not improved are set to template 0 and not skipped, since the holder
        // may still show the colours of an earlier plugin.
        holder.findSafe(element).applyTemplate(numbered("tItemColor", improved ? enumValue(plugin->rarity()) : 0));
        any = any || improved;
    }
    return any;
}

void showAttributes(XDisplayObject& holder, int transporterType) {
    using enum TransporterAttributeType;
    for (const TransporterAttributeType attribute : {SPEED, CAPACITY, RELIABILITY, EFFICIENCY}) {
        const double base = TransporterTypes::getBaseAttrib(transporterType, attribute);
        const double reached = base + TransporterTypes::getResearchBonus(transporterType, attribute);
        const double possible = base + TransporterTypes::getResearchBonus(transporterType, attribute, false);
        const double longest = TransporterTypes::getMaxAttrib(attribute);
        const bool bonus = TransporterTypes::isBonus(transporterType);

        XDisplayObject& block = holder.findSafe("ui" + std::string(enumName(attribute)));
        block.setText("uiTxtValue", attributeText(attribute, reached));
        int number = 0;
        for (const double value : {bonus ? 0 : base, bonus ? 0 : reached, possible}) {
            // Without a known maximum the bars are empty, which avoids dividing by zero.
            block.findSafe(numbered("uiImgProgress", ++number))
                .setRelativeWidth(longest > 0 ? Utils::fSat(value / longest) : 0);
        }
    }
}

std::string levelText(int level) {
    return Loca::translate("SID_LEVEL_SHORT", {level});
}

std::string typeAndLevel(const Location& location) {
    return location.typeName() + " " + levelText(location.level());
}

// A negative wait stands for an unknown one. A colony is no Factory, so its cast gives null and it
// gets the same blank time.
std::string waitText(const Location& location) {
    const auto* factory = dynamic_cast<const Factory*>(&location);
    return factory && factory->waitTime() >= 0 ? Loca::time(factory->waitTime()) : Loca::translate("SID_EMPTY_TIME");
}

// Zero counts as not negative and gets a plus: "+0". A minus comes with the formatted number.
std::string signedNumber(double value) {
    return (value >= 0 ? "+" : "") + Loca::number(value);
}

} // namespace quellan
