#include "game/plugins/PlayerItem.h"

#include <string>
#include <vector>

#include "enums/AttributeType.h"
#include "support/Text.h"
#include "system/locale/Loca.h"

namespace quellan {
namespace {

std::string describeChange(AttributeType attribute, const Value& mod) {
    constexpr double PERCENT = 100;
    if (const double add = mod["add"].toNumber(0); add != 0) {
        // The reduction of build times is counted in percent already.
        return "+ " + (attribute == AttributeType::REDUCED_BUILDTIME ? Loca::percentage(add) : Loca::number(add));
    }
    const double factor = mod["factor"].toNumber(0);
    return factor != 0 ? "+ " + Loca::percentage(factor * PERCENT) : std::string();
}

} // namespace

std::string PlayerItem::bonusText() const {
    std::vector<std::string> lines;
    for (const Value& record : mAttributeMods.items()) {
        const AttributeType attribute{record["typeId"].toInt()};
        lines.push_back(Loca::translate(std::string("SID_ATTRIB_").append(enumName(attribute))) + " " +
                        describeChange(attribute, record["mod"]));
    }
    return join(lines, "\n");
}

} // namespace quellan
