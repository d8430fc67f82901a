#pragma once

#include <map>
#include <vector>

#include "enums/GoodGroupType.h"
#include "game/data/TransporterUpgrade.h"

namespace quellan {

/// A model of transporter, as the server's configuration describes it.
struct TransporterType {
    int id = 0;
    int era = 0;
    /// The price in money before any research.
    int baseCosts = 0;
    std::map<TransporterAttributeType, double> attributes;
    /// What research can add, in the order in which transporters and techs count them.
    std::vector<TransporterUpgrade> upgrades;
    std::vector<GoodGroupType> goodGroupTypes;

    static TransporterType read(const Value& record);

    /// 0 for an attribute that the type does not list.
    double base(TransporterAttributeType attribute) const;
    /// What one of its upgrades adds to that upgrade's attribute.
    double gainFrom(const TransporterUpgrade& upgrade) const {
        return upgrade.mod.add + base(upgrade.attribute) * upgrade.mod.factor;
    }
};

} // namespace quellan
