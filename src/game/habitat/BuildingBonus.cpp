#include "game/habitat/BuildingBonus.h"

#include <string_view>

#include "enums/AttributeType.h"
#include "enums/GoodGroupType.h"
#include "enums/PlayerResourceType.h"
#include "system/locale/Loca.h"
#include "system/utils/Utils.h"

namespace quellan {
namespace {

using Formatter = std::string (*)(double, int);

BuildingBonus line(std::string_view keyPrefix, std::string_view name, const Value& entry, int level, Formatter format) {
    const double value = Utils::polynom(level, entry["factors"]);
    return {Loca::translate(std::string(keyPrefix).append(name)), value, format(value, 0)};
}

BuildingBonus productionLine(const Value& entry, int level) {
    const PlayerResourceType resource{entry["id"].toInt()};
    return line("SID_PRODUCTION_TYPE_", enumName(resource), entry, level,
                resource == PlayerResourceType::MONEY ? Loca::currency : Loca::number);
}

BuildingBonus priceLine(const Value& entry, int level) {
    return line("SID_", enumName(GoodGroupType{entry["goodGroupType"].toInt()}), entry, level, Loca::percentage);
}

BuildingBonus effectLine(const Value& entry, int level) {
    const AttributeType attribute{entry["id"].toInt()};
    const Formatter format = attribute == AttributeType::MONEY_LIMIT         ? Loca::currency
                             : attribute == AttributeType::REDUCED_BUILDTIME ? Loca::percentage
                                                                             : Loca::number;
    return line("SID_ATTRIB_", enumName(attribute), entry, level, format);
}

} // namespace

std::vector<BuildingBonus> buildingBoni(const Value& config, int level) {
    if (config.has("production")) {
        return {productionLine(config["production"], level)};
    }
    if (config.has("priceMods")) {
        return {priceLine(config["priceMods"], level)};
    }
    std::vector<BuildingBonus> lines;
    for (const Value& effect : config["effects"].items()) {
        lines.push_back(effectLine(effect, level));
    }
    return lines;
}

} // namespace quellan
