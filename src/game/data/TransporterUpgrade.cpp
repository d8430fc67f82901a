#include "game/data/TransporterUpgrade.h"

#include "support/Value.h"

namespace quellan {

std::vector<TransporterUpgrade> TransporterUpgrade::readList(const Value& records) {
    std::vector<TransporterUpgrade> upgrades;
    for (const Value& record : records.items()) {
        const Value& mod = record["mod"];
        upgrades.push_back({.attribute = TransporterAttributeType{record["attribute"].toInt()},
                            .mod = Modifier::from(mod),
                            .hasMod = mod.isObject()});
    }
    return upgrades;
}

} // namespace quellan
