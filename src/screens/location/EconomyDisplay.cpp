#include "screens/location/EconomyDisplay.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <utility>

#include "game/plugins/InventoryManager.h"
#include "game/plugins/TransporterItem.h"
#include "game/utils/GoodUtils.h"
#include "game/world/entities/Factory.h"
#include "game/world/entities/Transporter.h"
#include "support/Numbered.h"
#include "system/UI/XDisplayObject.h"
#include "system/locale/Loca.h"

namespace quellan {

namespace {

constexpr double HALF_FULL = 0.5;
constexpr std::uint32_t MARK_ON = 0xFFFFFF;
constexpr std::uint32_t MARK_OFF = 0x6E5D53;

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

double fillOf(const Location& location, GoodType good) {
    return location.capacity() > 0 ? static_cast<double>(location.getStorageValue(good)) / location.capacity()
                                   : NOT_A_NUMBER;
}

void showCheckMark(XDisplayObject& mark, bool selected) {
    mark.setBlue(selected ? MARK_ON : MARK_OFF);
}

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
        holder.findSafe(element).applyTemplate(numbered("tItemColor", improved ? enumValue(plugin->rarity()) : 0));
        any = any || improved;
    }
    return any;
}

std::string levelText(int level) {
    return Loca::translate("SID_LEVEL_SHORT", {level});
}

std::string typeAndLevel(const Location& location) {
    return location.typeName() + " " + levelText(location.level());
}

std::string waitText(const Location& location) {
    const auto* factory = dynamic_cast<const Factory*>(&location);
    return factory && factory->waitTime() >= 0 ? Loca::time(factory->waitTime()) : Loca::translate("SID_EMPTY_TIME");
}

std::string signedNumber(double value) {
    return (value >= 0 ? "+" : "") + Loca::number(value);
}

} // namespace quellan
