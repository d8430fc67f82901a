#include "game/data/TransporterType.h"

#include "support/Bounds.h"
#include "support/Value.h"

namespace quellan {

TransporterType TransporterType::read(const Value& record) {
    TransporterType type{.id = record["id"].toInt(),
                         .era = readEra(record["era"]),
                         .baseCosts = record["costs"][0]["value"].toInt(),
                         .upgrades = TransporterUpgrade::readList(record["upgrades"])};
    for (const Value& attribute : record["attributes"].items()) {
        type.attributes[TransporterAttributeType{attribute["id"].toInt()}] = attribute["value"].toNumber(0);
    }
    for (const int group : record["goodGroupTypes"].toInts()) {
        type.goodGroupTypes.push_back(GoodGroupType{group});
    }
    return type;
}

double TransporterType::base(TransporterAttributeType attribute) const {
    const auto found = attributes.find(attribute);
    return found == attributes.end() ? 0 : found->second;
}

} // namespace quellan
