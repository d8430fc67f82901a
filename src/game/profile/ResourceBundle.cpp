#include "game/profile/ResourceBundle.h"

#include <fmt/core.h>

#include <vector>

#include "support/Numbers.h"
#include "support/Text.h"
#include "system/locale/Loca.h"

namespace quellan {

void ResourceBundle::fromObject(const Value& amounts) {
    for (const auto& [type, amount] : amounts.members()) {
        setResource(PlayerResourceType{toInt(parseNumber(type))}, amount.toNumber(0));
    }
    for (int type = 0; const Value& amount : amounts.items()) {
        if (amount.isSet()) {
            setResource(PlayerResourceType{type}, amount.toNumber(0));
        }
        ++type;
    }
}

void ResourceBundle::sub(const ResourceBundle& other) {
    for (const auto& [type, amount] : other.mAmounts) {
        addResource(type, -amount);
    }
}

ResourceBundle ResourceBundle::MISSING(const ResourceBundle& have, const ResourceBundle& costs,
                                       ResourceBundle missing) {
    for (const auto& [type, cost] : costs.mAmounts) {
        if (cost > have.getResource(type)) {
            missing.setResource(type, cost - have.getResource(type));
        }
    }
    return missing;
}

std::string ResourceBundle::getResourceString(PlayerResourceType type, double amount) {
    return Loca::number(amount) + " " +
           Loca::translate(fmt::format("SID_RESOURCE_{}{}", enumName(type), amount == 1 ? "_SINGLE" : ""));
}

std::string ResourceBundle::toString() const {
    std::vector<std::string> entries;
    for (const auto& [type, amount] : mAmounts) {
        if (amount != 0) {
            entries.push_back(getResourceString(type, amount));
        }
    }
    if (entries.size() < 2) {
        return join(entries, "");
    }
    const std::string last = entries.back();
    entries.pop_back();
    return join(entries, " ") + Loca::translate("SID_RESOURCE_TEXT_AND") + last;
}

} // namespace quellan
